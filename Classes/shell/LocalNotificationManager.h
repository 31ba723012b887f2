#pragma once

#include <cstdint>
#include <limits>
#include <span>
#include <string>
#include <utility>
#include <vector>

// Reminds players of their bonuses and other rewards while the app is closed: several times in the first days, then
// every other day for four weeks. Main thread only.
class LocalNotificationManager {
public:
    // The delay in seconds, or -1 for no reminder, and the text.
    using Reminder = std::pair<int, std::string>;

    static LocalNotificationManager& getinstance();

    // Cancels all reminders, also those of earlier runs.
    void cancelAll();
    void scheduleAll();

    void addGeneralNotifications();
    void addFameLevelRelatedNotification();
    void addWorldTourRelatedNotification();
    void addTrophyrelatedNotification();
    void addPiggyBankRelatedNotification();

    Reminder getEntryBonusNotifTimeAndText() const;
    Reminder getSecretGiftNotifTimeAndText() const;
    // Schedules a reminder. Does nothing if the text is empty or the delay isn't positive.
    void scheduleANotif(const std::string& text, int delaySeconds, int id) const;
    // Schedules a general reminder for each of these times, each with another text. Omits those whose text is outdated
    // by then.
    void scheduleGeneralNotifs(std::span<const int> times) const;

    // Schedule the reminder of the secret gift, and that of the entry bonus.
    void scheduleForSecretGift() const;
    void scheduleForEntryBonus() const;
    int64_t getTimeSinceAppLaunchInSecs() const;

private:
    LocalNotificationManager() = default;
    static constexpr int64_t never = std::numeric_limits<int64_t>::max();
    struct GeneralReminder {
        std::string text;
        // When the text becomes untrue, in seconds since 1970.
        int64_t end;
    };
    void add(const std::string& text, int64_t end = never);
    void shuffleTexts();

    std::vector<GeneralReminder> notificationTexts;
};
