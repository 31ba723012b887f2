#pragma once

#include <cstdint>
#include <string>

// How a player went all in during a round.
enum class EAllInType : int32_t {
    NONE = 0,
    // By choice.
    VoluntaryAllIn = 1,
    // There was no other way to call.
    ForcedByOthers = 2,
    // With a raise that nobody else can cover.
    MadeAllOthersAllIn = 3,
};

std::string EAllInType_toString(EAllInType type);
EAllInType EAllInType_fromString(const std::string& text);
