#pragma once

#include <cstdint>

// How many of a collectable a player has. What the local player won on this device counts even while the server's list
// lacks it; somebody else's profile has to be known already. Main thread only.
int64_t collectableCount(int64_t userId, int32_t collectableId, int64_t wonOnThisDevice);
