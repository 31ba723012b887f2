#pragma once

#include <cstdint>

// Stacks of the highest stakes can add up past 64 bits. The sum wraps round then, into a negative amount; the rooms
// know what to do with that.
constexpr int64_t addChips(int64_t a, int64_t b) {
    return static_cast<int64_t>(static_cast<uint64_t>(a) + static_cast<uint64_t>(b));
}

constexpr void addChipsTo(int64_t& sum, int64_t amount) {
    sum = addChips(sum, amount);
}
