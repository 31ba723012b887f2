#pragma once

#include <chrono>
#include <cstdint>
#include <functional>

// The time by which tables and their servers measure turns, pauses and silences: milliseconds since 1970 by the
// device's clock at the program's start, counted on steadily. Setting that clock moves no table.
int64_t tableMillis();

inline int64_t tableSecs() {
    return tableMillis() / 1000;
}

// Lets a thread sleep for so many microseconds of the game's clock, and never longer than that by the machine's: a
// clock that was put in place may run faster, or stand. `sleep` is called for each nap, and says whether to go on.
void sleepByClock(int64_t micros, const std::function<bool(std::chrono::microseconds nap)>& sleep);
