#pragma once

#include <cstdint>
#include <string>

// The bonus for one of the player's first days.
struct EntryBonusSpec {
    // 0 is the first day.
    int32_t dayIndex = 0;
    int64_t chipAmount = 0;
    // Empty for a day without a reminder.
    std::string notificationText;
};
