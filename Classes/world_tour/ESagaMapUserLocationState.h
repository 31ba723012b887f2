#pragma once

#include <cstdint>
#include <string>

// The player's progress at a location of the world tour.
enum class ESagaMapUserLocationState : int32_t {
    LOCKED = 0,
    UNLOCKED = 5,
    COMPLETE_REWARD_NOT_COLLECTED = 10,
    COMPLETE_REWARD_COLLECTED = 20,
};

// Returns the state's name, which is also part of the names of the map's scene files.
std::string ESagaMapUserLocationState_toString(ESagaMapUserLocationState state);
