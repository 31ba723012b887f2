#pragma once

#include "Classes/platform/PopupTurn.h"
#include "app_core/events/Signal.h"

// The player's permission for notifications. The game asks for it in its own popup, and only if the player agrees,
// opens the phone's dialog, which may not appear a second time. Main thread only.
class NotificationPermissionManager {
public:
    static NotificationPermissionManager& getInstance();

    // Return or increase the number of times that the player was asked by the phone's own dialog ("native") or by the
    // game's popup ("internal").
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
