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

// The small state that survives a restart: counters, flags, times, ids and short texts, under the texts of
// GameUserPreferencesKeys. Reading is cheap enough for every frame. Main thread only.
class GameUserPreferences {
public:
    GameUserPreferences();
    ~GameUserPreferences();
    GameUserPreferences(const GameUserPreferences&) = delete;
    GameUserPreferences& operator=(const GameUserPreferences&) = delete;

    // Made on first use.
    static GameUserPreferences& getInstance();
    static GameUserPreferences& Inst() { return getInstance(); }
    static bool isInstalled();
    static void setInstance(std::unique_ptr<GameUserPreferences> instance);

    // Makes one write of several changes, such as the mark that a reward was taken and the reward. While one lives, no
    // change reaches the disk and no balance is reported, so an app that is killed then has changed nothing; the last
    // one to go writes them all.
    class OneWrite {
    public:
        OneWrite();
        ~OneWrite();
        OneWrite(const OneWrite&) = delete;
        OneWrite& operator=(const OneWrite&) = delete;

        // For what others may learn only once it is written: runs at once when none lives.
        static void whenWritten(std::function<void()> task);
    };

    bool getBoolForKey(std::string_view key, bool defaultValue);
    void setBoolForKey(std::string_view key, bool value);
    int getIntegerForKey(std::string_view key, int defaultValue);
    void setIntegerForKey(std::string_view key, int value);
    // Adds one. The number is what an absent key counts from.
    void incrementIntegerForKey(std::string_view key, int defaultValue);
    int64_t getInt64ForKey(std::string_view key, int64_t defaultValue);
    void setInt64ForKey(std::string_view key, int64_t value);
    std::string getStringForKey(std::string_view key, const std::string& defaultValue);
    void setStringForKey(std::string_view key, const std::string& value);
    std::vector<int64_t> getint64VectorForKey(std::string_view key, const std::vector<int64_t>& defaultValue);
    void setint64VectorForKey(std::string_view key, const std::vector<int64_t>& value);
    // For after the device's preferences were wiped.
    void clearAllCache();

    // Guards the keys that a player might want to edit.
    PreferenceSecurityManager& getSecurityManager() { return *securityManager; }

    // Notes the versions of the first and the previous launch. Runs once, when the preferences are made.
    void initFromUserDefaults();
    // -1 while the app runs for the first time.
    int getFirstLaunchAppVersion() const { return firstLaunchAppVersion; }
    int getPreviousLaunchAppVersion() const { return previousLaunchAppVersion; }
    // True on the very first launch as well.
    bool isFirstLaunchAfterUpgrade() const;

    int getNumberOfAppLaunch();
    void incrementAppLaunch();
    int getNumberOfMainMenuVisits();
    void incrementNumberOfMainMenuVisits();
    int getNumberOfFriends();
    void setNumberOfFriends(int count);

    int64_t getFirstLaunchServerTimeStamp();
    void setFirstLaunchServerTimeStamp(int64_t seconds);
    // Only a known time, and only once.
    void checkAndSetFirstLaunchServerTimeStamp(int64_t seconds);

    bool getIsUserPayer();
    void setIsUserPayer(bool payer);
    int64_t getLifeTimeMaxCoinBalance();
    void checkAndSetLifeTimeMaxCoinBalance(int64_t balance);

    int64_t getLastRatingPromptTime();
    void setLastRatingPromptTime();
    // Seconds by which QA shifts the server's time.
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
    // Once true it stays true.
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

    // Drops the key from the caches of all types: it may be read as another type than it was written.
    void forget(std::string_view key);

    int32_t firstLaunchAppVersion = -1;
    int32_t previousLaunchAppVersion = -1;
    Cache<bool> boolCache;
    Cache<int32_t> integerCache;
    // Int64 values too, as decimal text.
    Cache<std::string> stringCache;
    Cache<std::vector<int64_t>> int64VectorCache;
    std::unique_ptr<PreferenceSecurityManager> securityManager;
};
