#pragma once

#include <algorithm>
#include <cstdint>
#include <span>
#include <utility>

// The smallest and the largest buy-in of the table that suits the money: the neighbours among the ascending limits.
// From the last limit on there is no largest, which reads -1.
inline std::pair<int64_t, int64_t> buyInBand(std::span<const int64_t> limits, int64_t money, int64_t lowest = 0) {
    const auto above = std::ranges::upper_bound(limits, money);
    if (above == limits.end())
        return {lowest, -1};
    return {above == limits.begin() ? lowest : *std::prev(above), *above};
}
