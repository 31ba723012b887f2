#pragma once

#include "Classes/server/CircularBuffer.h"

#include <cstdint>

// Which rooms of a server a user was put in lately.
class UserServerHistory {
public:
    explicit UserServerHistory(int64_t user) : userId(user) {}

    int64_t userId;
    // Seconds since 1970.
    int64_t lastJoinTime = 0;
    // Joins into rooms that were there already, since one was made for this user.
    int32_t joinsSinceNewRoom = 0;
    ZvDS::CircularBuffer<int64_t, 10, uint8_t> recentRooms;
};
