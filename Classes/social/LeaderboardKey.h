#pragma once

#include "app_core/EGameId.h"
#include "app_core/EScoreDurationType.h"
#include "app_core/EScoreType.h"

#include <compare>

// Which leaderboard is meant: of one game, buy-in and kind of score, for one period.
struct LeaderboardKey {
    EGameId gameId = EGameId::INVALID;
    // -1 for any.
    int64_t buyInAmount = -1;
    EScoreType scoreType = EScoreType::POINTS;
    EScoreDurationType durationType = EScoreDurationType::DAILY;
    // 0 is the running period, 1 the one that ended last.
    int32_t previousIndex = 0;

    auto operator<=>(const LeaderboardKey&) const = default;
};
