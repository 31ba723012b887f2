#pragma once

#include "app_core/events/Signal.h"

// Signals between the HUDs of a table and its settings popup. Main thread only.
class AppSpecificSignalManager {
public:
    // Buttons of the settings popup.
    static Signal<void()> onHUDInfoClick;
    static Signal<void()> onHUDHandRankingClick;
    static Signal<void()> onHUDFriendsButtonClick;

    // The common HUD's history button, and requests to show or hide it.
    static Signal<void()> onHUDHistoryButtonClick;
    static Signal<void(bool visible)> setHistoryButtonVisible;
    static Signal<void(bool visible)> setHistoryPointerVisible;

    // Asks listeners to update the icon that shows whether friend requests are pending. They ignore the parameter.
    static Signal<void(bool visible)> setFriendNotificationVisible;

    static Signal<void()> onHUDChatClick;
    // The player wants a hint for their next move at a Chaadar table.
    static Signal<void()> onHUDHintButonClick;
};
