#pragma once

#include "app_core/account/EScoreDurationType.h"
#include "app_core/account/EScoreType.h"
#include "app_core/settings/EGameId.h"
#include "app_core/wallet/GenericPrize.h"

#include <cstdint>
#include <map>

// Rewards for the places of a leaderboard at the end of each period.
struct RankingRewardsSpec {
    // Returns no prizes if the place has no entry of its own.
    GenericPrize::Prizes getReward(int64_t rank) const {
        const auto found = rewards.find(rank);
        return found == rewards.end() ? GenericPrize::Prizes{} : found->second;
    }
    int64_t getNumOfTopUsersWhoWillGetReward() const { return std::ssize(rewards); }

    EGameId gameId = EGameId::INVALID;
    // Buy-in of the tournaments that count, or -1 if all count.
    int64_t buyInAmount = -1;
    EScoreType scoreType = EScoreType::POINTS;
    EScoreDurationType durationType = EScoreDurationType::DAILY;
    // By place, counted from 0.
    std::map<int64_t, GenericPrize::Prizes> rewards;
};
