#include "Classes/social/ClientRankingsManagerV2.h"

// Leaderboards are missing: none is fetched and none pays.

ClientRankingsManagerV2& ClientRankingsManagerV2::getInstance() {
    static ClientRankingsManagerV2 instance;
    return instance;
}

void ClientRankingsManagerV2::refreshDataIfNeeded(EGameId, int64_t, EScoreType, EScoreDurationType, int32_t) {}

void ClientRankingsManagerV2::addRankingRewardsSpec(const std::shared_ptr<RankingRewardsSpec>&) {}
