#pragma once

#include <cstdint>
#include <string>

// How a participant left a room.
enum class ERoomExitMethod : int32_t {
    GRACEFUL_DISCONNECTION = 0,
    UNGRACEFUL_DISCONNECTION = 1,
    KICKED_LOW_MONEY = 2,
    KICKED_IDLE = 3,
};

std::string ERoomExitMethod_toString(ERoomExitMethod method);
// Returns KICKED_IDLE if the string is unknown.
ERoomExitMethod ERoomExitMethod_fromString(const std::string& text);
