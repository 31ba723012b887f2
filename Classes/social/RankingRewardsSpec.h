#pragma once

#include "app_core/EGameId.h"
#include "app_core/EScoreDurationType.h"
#include "app_core/EScoreType.h"
#include "app_core/GenericPrize.h"

#include <cstdint>
#include <map>

// What the places of one leaderboard pay at the end of each period.
struct RankingRewardsSpec {
    EGameId gameId = EGameId::INVALID;
    // -1 for any.
    int64_t buyInAmount = -1;
    EScoreType scoreType = EScoreType::POINTS;
    EScoreDurationType durationType = EScoreDurationType::DAILY;
    // By place; the winner's is 0.
    std::map<int64_t, GenericPrize::Prizes> rewards;
};
