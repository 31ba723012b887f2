#pragma once

#include "engine/core/Core.h"

#include <algorithm>
#include <cstdint>
#include <span>
#include <utility>

// Returns the smallest and the largest buy-in of the table for players who bring this much money. These are the nearest
// limits below and above `money`. `limits` is ascending. From the last limit on there is no largest buy-in, and -1 is
// returned for it.
inline std::pair<int64_t, int64_t> buyInBand(std::span<const int64_t> limits, int64_t money, int64_t lowest = 0) {
    const auto above = std::ranges::upper_bound(limits, money);
    if (above == limits.end())
        return {lowest, -1};
    return {above == limits.begin() ? lowest : *std::prev(above), *above};
}

// Returns a random round amount between the table's minimum and half of the chips.
inline int64_t randomStake(int64_t minimum, int64_t chips) {
    const int64_t choices = std::max<int64_t>(chips / 2 - minimum + 1, 1);
    const int64_t amount = minimum + engine::random31() % choices;
    const int64_t step = amount > 1000 ? 1000 : amount > 100 ? 100 : minimum;
    return step == 0 ? 0 : amount / step * step;
}
