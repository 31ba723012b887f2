#pragma once

#include <cstdint>
#include <limits>

// Adds two amounts of chips. If the sum is too large for 64 bits, returns the largest 64-bit number.
constexpr int64_t addChips(int64_t a, int64_t b) {
    int64_t sum = 0;
    if (!__builtin_add_overflow(a, b, &sum))
        return sum;
    return a > 0 ? std::numeric_limits<int64_t>::max() : std::numeric_limits<int64_t>::min();
}

constexpr void addChipsTo(int64_t& sum, int64_t amount) {
    sum = addChips(sum, amount);
}
