#pragma once

#include "Classes/cards/VADGameStateClass.h"

#include <algorithm>

// Returns how long a table shows its results, in milliseconds. It depends on the number of winners, since clients show
// them one after another.
inline double getResultTime(const VADGameStateClass& state) {
    constexpr double anyResult = 2000;
    constexpr double eachWinner = 3000;
    constexpr double allWinners = 9000;
    const auto winners =
        std::ranges::count_if(state.scoreHands, [](const auto& result) { return result->balance > 0; });
    return anyResult + std::min(eachWinner * static_cast<double>(winners), allWinners);
}
