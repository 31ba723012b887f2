#pragma once

#include <cstdint>

// Returns how often the program has allocated memory.
int64_t allocations();
