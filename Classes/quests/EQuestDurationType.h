#pragma once

#include <cstdint>

// How long a batch of quests lasts.
enum class EQuestDurationType : int32_t {
    HOURLY = 0,
    DAILY = 1,
    WEEKLY = 2,
    MONTHLY = 3,
    EVENT_BASED_1 = 4,
    EVENT_BASED_2 = 5,
    EVENT_BASED_3 = 6,
    EVENT_BASED_4 = 7,
    ALLTIME = 20,
};
