#pragma once

#include <chrono>
#include <cstdint>
#include <functional>

// Returns the time by which tables and their servers measure turns, pauses and timeouts, in milliseconds since 1970. It
// starts with the device's clock when the program starts, and then runs steadily, even if that clock is changed.
int64_t tableMillis();

inline int64_t tableSecs() {
    return tableMillis() / 1000;
}

// Waits until the game's clock has advanced by this many microseconds, but never longer than that in real time, since a
// test's clock may run faster or stand still. Waits by calling `sleep` for short periods, and stops early if it returns
// false.
void sleepByClock(int64_t micros, const std::function<bool(std::chrono::microseconds nap)>& sleep);
