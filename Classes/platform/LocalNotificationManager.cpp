#include "Classes/platform/LocalNotificationManager.h"

// Notifications are missing: there are no reminders.

LocalNotificationManager& LocalNotificationManager::getInstance() {
    static LocalNotificationManager instance;
    return instance;
}

void LocalNotificationManager::cancelAll() {}

void LocalNotificationManager::scheduleAll() {}
