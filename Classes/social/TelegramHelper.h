#pragma once

#include <cstdint>

// Placeholder for an invitation to the game's channel on Telegram. Currently disabled.
class TelegramHelper {
public:
    static TelegramHelper& getInstance();

    bool shouldShowDashboardIcon() const { return isEnabled; }
    bool shouldGiveReward() const { return isEnabled; }
    void showPopup() {}

private:
    const bool isEnabled = false;
};
