#pragma once

#include <cstdint>
#include <string>

enum class EGameId : int32_t;
enum class EScoreDurationType : int32_t;
enum class EScoreType : int32_t;

// Pays the player for his place in a leaderboard whose period has ended. Main thread only.
class RankingRewardPopupHelper {
public:
    static RankingRewardPopupHelper& getInstance();

    void checkandShowRankingRewardPopup(EGameId game, int64_t buyIn, EScoreType scoreType, EScoreDurationType duration,
                                        int32_t previousIndex, const std::string& heading);
};
