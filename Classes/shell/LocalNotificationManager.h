#pragma once

#include <cstdint>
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
    // Does nothing if the text is empty or the delay isn't positive.
    void scheduleANotif(const std::string& text, int delaySeconds, int id) const;
    // Schedules one text for each of these times. The remaining texts are omitted.
    void scheduleGeneralNotifs(std::span<const int> times) const;

    // Schedule a single reminder at its own time.
    void scheduleForSecretGift() const;
    void scheduleForEntryBonus() const;
    int64_t getTimeSinceAppLaunchInSecs() const;

private:
    LocalNotificationManager() = default;
    void add(const std::string& text);
    void shuffleTexts();

    std::vector<std::string> notificationTexts;
};
