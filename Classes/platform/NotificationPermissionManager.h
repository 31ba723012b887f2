#pragma once

#include "Classes/platform/PopupTurn.h"
#include "app_core/events/Signal.h"

// The player's permission for notifications. The game asks for it in its own popup, and only if the player agrees,
// opens the phone's dialog, which may not appear a second time. Main thread only.
class NotificationPermissionManager {
public:
    static NotificationPermissionManager& getInstance();

    // Count how often the phone's own dialog has asked ("native"), and how often the game's popup ("internal").
    int getNumTimesNativePermissionAsked() const;
    void incrementNumTimesNativePermissionAsked();
    int getNumTimesInternalPermissionAsked() const;
    void incrementNumTimesInternalPermissionAsked();

    // Asks for the permission immediately, if necessary. If another popup could be open, emit
    // SignalManager::OnAskNotificationPermissionOpportunity instead, which waits until it's closed.
    void checkAndAsk();
    // Asks new players when they first enter the lobby.
    static void checkAndAskForNotificationPermissionOnEnter();
    void showInternalAskPermissionPopup();

private:
    NotificationPermissionManager();
    bool mayAsk() const;

    PopupTurn turn;
    ScopedConnection opportunities;
};
