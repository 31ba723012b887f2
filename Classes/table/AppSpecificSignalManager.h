#pragma once

#include "app_core/events/Signal.h"

// Signals between the HUDs of a table and its settings popup. Main thread only.
class AppSpecificSignalManager {
public:
    // Emitted when the player taps the button with this name in the settings popup.
    static Signal<void()> onHUDInfoClick;
    static Signal<void()> onHUDHandRankingClick;
    static Signal<void()> onHUDFriendsButtonClick;

    // The first signal is emitted when the player taps the history button of CommonHUDLayer. The other two show or hide
    // that button and the arrow that points at it.
    static Signal<void()> onHUDHistoryButtonClick;
    static Signal<void(bool visible)> setHistoryButtonVisible;
    static Signal<void(bool visible)> setHistoryPointerVisible;

    // Asks listeners to update the icon that shows whether friend requests are pending. They ignore the parameter.
    static Signal<void(bool visible)> setFriendNotificationVisible;

    static Signal<void()> onHUDChatClick;
    // The player wants a hint for their next move at a Chaadar table.
    static Signal<void()> onHUDHintButonClick;
};
