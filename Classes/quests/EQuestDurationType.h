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

// Returns the name that is used in file names, such as "DAILY", or "UNKNOWN" for an invalid value.
std::string EQuestDurationType_toString(EQuestDurationType duration);
// Returns the name for players, such as "Daily", or "UNKNOWN" for an invalid value.
std::string EQuestDurationType_toDisplayString(EQuestDurationType duration);
