#pragma once

#include "Classes/server/CircularBuffer.h"

#include <cstdint>

// The rooms of a server that a user has joined recently.
class UserServerHistory {
public:
    explicit UserServerHistory(int64_t user) : userId(user) {}

    int64_t userId;
    // Seconds since 1970.
    int64_t lastJoinTime = 0;
    // How often the user has joined existing rooms since a new one was created for them.
    int32_t joinsSinceNewRoom = 0;
    ZvDS::CircularBuffer<int64_t, 10, uint8_t> recentRooms;
};
