#pragma once

#include "Classes/platform/PopupTurn.h"
#include "app_core/events/Signal.h"

// Asks the player whether the app may send notifications, when the moment is good. Only after his yes the phone asks
// him too, since its question may not come again. Main thread only.
class NotificationPermissionManager {
public:
    static NotificationPermissionManager& getInstance();

    // By the phone, and by the game itself.
    int getNumTimesNativePermissionAsked() const;
    void incrementNumTimesNativePermissionAsked();
    int getNumTimesInternalPermissionAsked() const;
    void incrementNumTimesInternalPermissionAsked();

    // At once. Who can't know whether something else is open emits OnAskNotificationPermissionOpportunity.
    void checkAndAsk();
    void showInternalAskPermissionPopup();

private:
    NotificationPermissionManager();
    bool mayAsk() const;

    PopupTurn turn;
    ScopedConnection opportunities;
};
