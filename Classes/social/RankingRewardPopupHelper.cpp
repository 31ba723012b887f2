#include "Classes/social/RankingRewardPopupHelper.h"

// Leaderboards are missing: no place is ever paid.

RankingRewardPopupHelper& RankingRewardPopupHelper::getInstance() {
    static RankingRewardPopupHelper instance;
    return instance;
}

void RankingRewardPopupHelper::checkandShowRankingRewardPopup(EGameId, int64_t, EScoreType, EScoreDurationType, int32_t,
                                                              const std::string&) {}
