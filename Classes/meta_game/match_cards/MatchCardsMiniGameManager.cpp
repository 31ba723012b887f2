#include "Classes/meta_game/match_cards/MatchCardsMiniGameManager.h"

#include "Classes/meta_game/MetaGameSystemManager.h"
#include "app_core/settings/EGameId.h"

MatchCardsMiniGameManager& MatchCardsMiniGameManager::getInstance() {
    static MatchCardsMiniGameManager instance;
    return instance;
}

std::shared_ptr<MatchCardsMiniGameConfig> MatchCardsMiniGameManager::getConfig() const {
    return MetaGameSystemManager::getInstance().getMatchCardsMiniGameConfig();
}

bool MatchCardsMiniGameManager::sanityCheck() const {
    return getConfig() && MetaGameSystemManager::getInstance().isAActiveMiniGameConfig(EGameId::matchCardsMiniGame);
}

TimeRangeAndRewards::Records MatchCardsMiniGameManager::getTimeRangeAndRewrdVec() const {
    return sanityCheck() ? getConfig()->timeRangeAndRewards : TimeRangeAndRewards::Records{};
}

std::shared_ptr<TimeRangeAndRewards> MatchCardsMiniGameManager::getTimeRangeAndRewrd(int64_t secondsLeft) const {
    for (const auto& row : getTimeRangeAndRewrdVec()) {
        if (row->minTime <= secondsLeft && secondsLeft < row->maxTime)
            return row;
    }
    return nullptr;
}

int64_t MatchCardsMiniGameManager::getTrophyPointsBasedOnTime(int64_t secondsLeft) const {
    const auto row = getTimeRangeAndRewrd(secondsLeft);
    return row ? row->trophyPoints : 0;
}

GenericPrize::Prizes MatchCardsMiniGameManager::getGenericPrizeRewardBasedOnTime(int64_t secondsLeft) const {
    const auto row = getTimeRangeAndRewrd(secondsLeft);
    return row ? row->rewards : GenericPrize::Prizes{};
}

GenericPrize::Prizes MatchCardsMiniGameManager::getMatchedPairPrize() const {
    return sanityCheck() ? getConfig()->matchedPairPrize : GenericPrize::Prizes{};
}

int64_t MatchCardsMiniGameManager::getGameTimeInSecs() const {
    const auto rows = getTimeRangeAndRewrdVec();
    return rows.empty() ? 0 : rows.back()->maxTime;
}
