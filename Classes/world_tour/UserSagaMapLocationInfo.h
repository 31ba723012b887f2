#pragma once

#include <cstdint>

// How far the player has come at one place of the world tour.
class UserSagaMapLocationInfo {
public:
    int64_t locationId = -1;
    // Travel points.
    int64_t pointsCollected = 0;
};
