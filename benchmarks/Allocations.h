#pragma once

#include <cstdint>

// How often the program has asked for memory.
int64_t allocations();
