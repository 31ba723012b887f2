#include "Classes/platform/NotificationPermissionManager.h"

// Notifications are missing: nobody is asked.

NotificationPermissionManager& NotificationPermissionManager::getInstance() {
    static NotificationPermissionManager instance;
    return instance;
}

int NotificationPermissionManager::getNumTimesInternalPermissionAsked() const {
    return 0;
}
