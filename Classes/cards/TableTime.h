#pragma once

#include <cstdint>

// The time by which tables and their servers measure turns, pauses and silences: milliseconds since 1970 by the
// device's clock at the program's start, counted on steadily. Setting that clock moves no table.
int64_t tableMillis();

inline int64_t tableSecs() {
    return tableMillis() / 1000;
}
