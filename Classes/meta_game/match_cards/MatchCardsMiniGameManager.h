#pragma once

#include "Classes/meta_game/match_cards/MatchCardsMiniGameConfig.h"

// What a game of Match Cards is played with, and what it is worth. Answers 0 or nothing while it is not the running
// event's game. Main thread only.
class MatchCardsMiniGameManager {
public:
    static MatchCardsMiniGameManager& getInstance();

    // Null when there is none, whether the event runs or not.
    std::shared_ptr<MatchCardsMiniGameConfig> getConfig() const;
    bool sanityCheck() const;
    TimeRangeAndRewards::Records getTimeRangeAndRewrdVec() const;
    // The first row for that many seconds left, or null.
    std::shared_ptr<TimeRangeAndRewards> getTimeRangeAndRewrd(int64_t secondsLeft) const;
    int64_t getTrophyPointsBasedOnTime(int64_t secondsLeft) const;
    GenericPrize::Prizes getGenericPrizeRewardBasedOnTime(int64_t secondsLeft) const;
    GenericPrize::Prizes getMatchedPairPrize() const;
    int64_t getGameTimeInSecs() const;
};
