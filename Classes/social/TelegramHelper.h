#pragma once

// Invites the player to the game's channel.
class TelegramHelper {
public:
    static TelegramHelper& getInstance();

    bool shouldShowDashboardIcon() const;
    void showPopup();
};
