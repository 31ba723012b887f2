#pragma once

#include "app_core/events/Signal.h"

// Signals between the HUDs of a table and its settings popup. Main thread only.
class AppSpecificSignalManager {
public:
    // These three are emitted when the player taps the button for the table's info, the hand ranking or friends in the
    // settings popup.
    static Signal<void()> onHUDInfoClick;
    static Signal<void()> onHUDHandRankingClick;
    static Signal<void()> onHUDFriendsButtonClick;

    // Emitted when the player taps the history button of CommonHUDLayer.
    static Signal<void()> onHUDHistoryButtonClick;
    // Shows or hides the history button.
    static Signal<void(bool visible)> setHistoryButtonVisible;
    // Shows or hides the arrow that points at the history button.
    static Signal<void(bool visible)> setHistoryPointerVisible;

    // Asks listeners to update the icon that shows whether friend requests are pending. They ignore the parameter.
    static Signal<void(bool visible)> setFriendNotificationVisible;

    static Signal<void()> onHUDChatClick;
    // The player wants a hint for their next move at a Chaadar table.
    static Signal<void()> onHUDHintButonClick;
};
