#pragma once

#include <cstdint>

// The invitation to the game's channel, which is switched off.
class TelegramHelper {
public:
    static TelegramHelper& getInstance();

    bool shouldShowDashboardIcon() const { return isEnabled; }
    bool shouldGiveReward() const { return isEnabled; }
    void showPopup() {}

private:
    const bool isEnabled = false;
};
