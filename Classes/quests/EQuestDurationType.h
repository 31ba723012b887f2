#pragma once

#include <cstdint>
#include <string>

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

// "DAILY": files and pictures are named by it. "UNKNOWN" for any other number, here and below.
std::string EQuestDurationType_toString(EQuestDurationType duration);
// "Daily"
std::string EQuestDurationType_toDisplayString(EQuestDurationType duration);
