#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <utility>
#include <vector>

// Reminds the player of his bonuses, and of what else waits for him, while the app is closed: several times in the
// first days, then every other day for four weeks. Main thread only.
class LocalNotificationManager {
public:
    // Seconds from now, -1 for none, and the text.
    using Reminder = std::pair<int, std::string>;

    static LocalNotificationManager& getinstance();

    // All that the last scheduleAll of this run has set, and the two bonuses in any case.
    void cancelAll();
    void scheduleAll();

    void addGeneralNotifications();
    void addFameLevelRelatedNotification();
    void addWorldTourRelatedNotification();
    void addTrophyrelatedNotification();
    void addPiggyBankRelatedNotification();

    Reminder getEntryBonusNotifTimeAndText() const;
    Reminder getSecretGiftNotifTimeAndText() const;
    // Nothing without a text or a time.
    void scheduleANotif(const std::string& text, int delaySeconds, int id) const;
    // Each text at the time of its place; those without one are left out.
    void scheduleGeneralNotifs(std::span<const int> times) const;

    // One alone, at its own time.
    void scheduleForSecretGift() const;
    void scheduleForEntryBonus() const;
    int64_t getTimeSinceAppLaunchInSecs() const;

private:
    LocalNotificationManager() = default;
    void add(const std::string& text);
    void shuffleTexts();

    std::vector<std::string> notificationTexts;
};
