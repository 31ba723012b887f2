#pragma once

#include "app_core/settings/GameUserPreferencesKeys.h"

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class PreferenceSecurityManager;

// Small values that are kept when the app restarts, such as counters, flags, times, ids and short strings. The keys are
// in GameUserPreferencesKeys. Reading is fast enough for every frame. Main thread only.
class GameUserPreferences {
public:
    GameUserPreferences();
    ~GameUserPreferences();
    GameUserPreferences(const GameUserPreferences&) = delete;
    GameUserPreferences& operator=(const GameUserPreferences&) = delete;

    // Creates the preferences on first use.
    static GameUserPreferences& getInstance();
    static GameUserPreferences& Inst() { return getInstance(); }
    static bool isInstalled();
    static void setInstance(std::unique_ptr<GameUserPreferences> instance);

    // Saves several changes atomically, such as a reward and the note that it was claimed. While any OneWrite exists,
    // nothing is written to the disk and no balance is reported, so if the app is killed, none of the changes take
    // effect. When the last one is destroyed, all changes are saved together.
    class OneWrite {
    public:
        OneWrite();
        ~OneWrite();
        OneWrite(const OneWrite&) = delete;
        OneWrite& operator=(const OneWrite&) = delete;

        // Runs the task after the last OneWrite has saved its changes, or now if there is none.
        static void whenWritten(std::function<void()> task);
    };

    bool getBoolForKey(std::string_view key, bool defaultValue);
    void setBoolForKey(std::string_view key, bool value);
    int getIntegerForKey(std::string_view key, int defaultValue);
    void setIntegerForKey(std::string_view key, int value);
    // Adds one. If the key is missing, counting starts from the default value.
    void incrementIntegerForKey(std::string_view key, int defaultValue);
    int64_t getInt64ForKey(std::string_view key, int64_t defaultValue);
    void setInt64ForKey(std::string_view key, int64_t value);
    std::string getStringForKey(std::string_view key, const std::string& defaultValue);
    void setStringForKey(std::string_view key, const std::string& value);
    std::vector<int64_t> getint64VectorForKey(std::string_view key, const std::vector<int64_t>& defaultValue);
    void setint64VectorForKey(std::string_view key, const std::vector<int64_t>& value);
    // Call it after the device's preferences were wiped.
    void clearAllCache();

    // Detects whether the player has edited important preferences.
    PreferenceSecurityManager& getSecurityManager() { return *securityManager; }

    // Records the app versions of the first and the previous launch. Called once, when the preferences are created.
    void initFromUserDefaults();
    // Both return -1 during the first launch of the app.
    int getFirstLaunchAppVersion() const { return firstLaunchAppVersion; }
    int getPreviousLaunchAppVersion() const { return previousLaunchAppVersion; }
    // Returns true also on the very first launch.
    bool isFirstLaunchAfterUpgrade() const;

    int getNumberOfAppLaunch();
    void incrementAppLaunch();
    int getNumberOfMainMenuVisits();
    void incrementNumberOfMainMenuVisits();
    int getNumberOfFriends();
    void setNumberOfFriends(int count);

    int64_t getFirstLaunchServerTimeStamp();
    void setFirstLaunchServerTimeStamp(int64_t seconds);
    // Saves the server's time of the first launch, unless it's already saved or `seconds` isn't a known time.
    void checkAndSetFirstLaunchServerTimeStamp(int64_t seconds);

    bool getIsUserPayer();
    void setIsUserPayer(bool payer);
    int64_t getLifeTimeMaxCoinBalance();
    void checkAndSetLifeTimeMaxCoinBalance(int64_t balance);

    int64_t getLastRatingPromptTime();
    void setLastRatingPromptTime();
    // The number of seconds by which testers have shifted the server's time.
    int64_t getDebuggingServerTimeShift();
    void incrementDebuggingServerTimeShift(int64_t seconds);

    int64_t getPreviousMainMenuVisitTimeStamp();
    void setPreviousMainMenuVisitTimeToNow();
    int64_t getTimeFromLastMainMenuVisit();
    int64_t getPreviousSaleDownloadInitTimeStamp();
    void setPreviousSaleDownloadInitTimeToNow();
    int64_t getTimeFromLastSaleDownloadInit();

    bool isFriendRequestSectionNotificationPending();
    void setFriendRequestSectionNotificationPending(bool pending);
    bool isFriendSectionNotificationPending();
    void setFriendSectionNotificationPending(bool pending);

    bool didClearData();
    // Remembers that the player has played before but reinstalled the app or cleared its data. They then don't get the
    // gifts for beginners. Passing false changes nothing.
    void checkAndSetClearDataFlag(bool cleared);

    int getNumberOfTimesSagamapPopupSeen();
    void incrementNumOfTimesSagamapPopupSeen();
    bool getHasSeenSagaMapIntro();
    void setHasSeenSagaMapIntro();

    bool getIsFacebookLoginRewardCollected();
    void setIsFacebookLoginRewardCollected(bool collected);
    int64_t getLastXPFacebookPromoShown();
    void setLastXPFacebookPromoShown(int64_t value);
    int64_t getLastXPValueForWhichFireBaseEventSent();
    void setLastXPValueForWhichFireBaseEventSent(int64_t value);
    int64_t getLastFacebookFriendFetchTime();
    void setLastFacebookFriendFetchTime(int64_t value);

    int64_t getMinUserIdForLimitingOfflineModeBuyin();
    void setMinUserIdForLimitingOfflineModeBuyin(int64_t userId);
    int64_t getOfflineModeMaxBuyin();
    void setOfflineModeMaxBuyin(int64_t amount);

private:
    template <typename T>
    using Cache = std::map<std::string, T, std::less<>>;

    // Removes the key from the caches of all types, since a value may be read as another type than it was written.
    void forget(std::string_view key);

    int32_t firstLaunchAppVersion = -1;
    int32_t previousLaunchAppVersion = -1;
    Cache<bool> boolCache;
    Cache<int32_t> integerCache;
    // Also contains int64 values, as decimal text.
    Cache<std::string> stringCache;
    Cache<std::vector<int64_t>> int64VectorCache;
    std::unique_ptr<PreferenceSecurityManager> securityManager;
};
