#pragma once

#include <cstdint>
#include <memory>

class RankingRewardsSpec;
enum class EGameId : int32_t;
enum class EScoreDurationType : int32_t;
enum class EScoreType : int32_t;

// Leaderboards, each for one game, buy-in and period, and what their places pay. Main thread only.
class ClientRankingsManagerV2 {
public:
    static ClientRankingsManagerV2& getInstance();

    // A previous index of 0 is the running period, 1 the one before.
    void refreshDataIfNeeded(EGameId game, int64_t buyIn, EScoreType scoreType, EScoreDurationType duration,
                             int32_t previousIndex);
    void addRankingRewardsSpec(const std::shared_ptr<RankingRewardsSpec>& spec);
};
