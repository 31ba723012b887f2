#pragma once

#include <cstdint>

// Returns how many of a collectable a player has. For the local player, this is at least wonOnThisDevice, because the
// server's list may not be up to date. For another player, it is 0 until their profile has been fetched. Main thread
// only.
int64_t collectableCount(int64_t userId, int32_t collectableId, int64_t wonOnThisDevice);
