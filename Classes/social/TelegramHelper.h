#pragma once

#include <cstdint>

// The invitation to the game's channel. It's currently disabled.
class TelegramHelper {
public:
    static TelegramHelper& getInstance();

    bool shouldShowDashboardIcon() const { return isEnabled; }
    bool shouldGiveReward() const { return isEnabled; }
    void showPopup() {}

private:
    const bool isEnabled = false;
};
