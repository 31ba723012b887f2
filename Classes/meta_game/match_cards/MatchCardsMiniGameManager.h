#pragma once

#include "Classes/meta_game/match_cards/MatchCardsMiniGameConfig.h"

// The time and prizes of Match Cards. Getters return 0 or nothing unless the running event has this game. Main thread
// only.
class MatchCardsMiniGameManager {
public:
    static MatchCardsMiniGameManager& getInstance();

    // Returns null if there is none. Also works while the event isn't running.
    std::shared_ptr<MatchCardsMiniGameConfig> getConfig() const;
    bool sanityCheck() const;
    TimeRangeAndRewards::Records getTimeRangeAndRewrdVec() const;
    // Returns the points and prizes for a game that ends with this many seconds left, or null. If time ranges overlap,
    // the first one counts.
    std::shared_ptr<TimeRangeAndRewards> getTimeRangeAndRewrd(int64_t secondsLeft) const;
    int64_t getTrophyPointsBasedOnTime(int64_t secondsLeft) const;
    GenericPrize::Prizes getGenericPrizeRewardBasedOnTime(int64_t secondsLeft) const;
    GenericPrize::Prizes getMatchedPairPrize() const;
    int64_t getGameTimeInSecs() const;
};
