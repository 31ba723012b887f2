#pragma once

#include <cstdint>
#include <string>

// What the map shows at an event's location.
enum class EventLocationNodeState : int32_t {
    NOT_VIISBLE = 0,
    LOCKED = 1,
    UNLOCKED = 2,
    ADD_TIME = 3,
    COLLECT_PARTICIPATION_PRIZE = 4,
    COLLECT_COMPLETION_PRIZE = 5,
    PRIZE_COLLECTED = 6,
};

// Returns the animation that the location's node plays in this state.
std::string EventLocationNodeState_toString(EventLocationNodeState state);
