#pragma once

#include "app_core/account/EScoreDurationType.h"
#include "app_core/account/EScoreType.h"
#include "app_core/settings/EGameId.h"

#include <tuple>

// Identifier of a leaderboard: a game, buy-in and kind of score, for one period.
struct LeaderboardKey {
    EGameId gameId = EGameId::INVALID;
    // Buy-in of the tournaments that count, or -1 if all count.
    int64_t buyInAmount = -1;
    EScoreType scoreType = EScoreType::POINTS;
    EScoreDurationType durationType = EScoreDurationType::DAILY;
    // 0 is the current period, 1 the one before, and so on.
    int32_t previousIndex = 0;

    auto parts() const { return std::tie(gameId, buyInAmount, scoreType, durationType, previousIndex); }
    bool operator<(const LeaderboardKey& other) const { return parts() < other.parts(); }
    bool operator==(const LeaderboardKey& other) const { return parts() == other.parts(); }
};
