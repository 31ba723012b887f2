#pragma once

#include <cstdint>
#include <string>

// How a player went all in during a round.
enum class EAllInType : int32_t {
    NONE = 0,
    // By choice.
    VoluntaryAllIn = 1,
    // The player needed all their chips to call.
    ForcedByOthers = 2,
    // The others need all their chips to call the player's raise.
    MadeAllOthersAllIn = 3,
};

std::string EAllInType_toString(EAllInType type);
EAllInType EAllInType_fromString(const std::string& text);
