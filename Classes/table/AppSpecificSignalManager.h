#pragma once

#include "app_core/events/Signal.h"

// How the buttons over a table, the settings popup and the games' HUDs reach each other. Main thread only.
class AppSpecificSignalManager {
public:
    // Buttons of the settings popup.
    static Signal<void()> onHUDInfoClick;
    static Signal<void()> onHUDHandRankingClick;
    static Signal<void()> onHUDFriendsButtonClick;

    // The common HUD's history button, and who shows and hides it.
    static Signal<void()> onHUDHistoryButtonClick;
    static Signal<void(bool visible)> setHistoryButtonVisible;
    static Signal<void(bool visible)> setHistoryPointerVisible;

    // A friend request waits.
    static Signal<void(bool visible)> setFriendNotificationVisible;

    static Signal<void()> onHUDChatClick;
    // The Chaadar HUD asks the table for a move.
    static Signal<void()> onHUDHintButonClick;
};
