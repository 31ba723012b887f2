#pragma once

#include "Classes/meta_game/poker_blitz/PokerBlitzMiniGameConfig.h"

// What a game of Zeviv Udazo is played with, and what its correct answers are worth. Answers 0 or nothing while it is
// not the running event's game. Main thread only.
class PokerBlitzMiniGameManager {
public:
    static PokerBlitzMiniGameManager& getInstance();

    // Null when there is none, whether the event runs or not.
    std::shared_ptr<PokerBlitzMiniGameConfig> getConfig() const;
    bool sanityCheck() const;
    // Seconds.
    int64_t getGameTime() const;
    int64_t getExtraPurchaseTime() const;
    PokerBlitzMileStone::Records getMileStones() const;
    // Null outside of the list.
    std::shared_ptr<PokerBlitzMileStone> getMileStone(int32_t position) const;
    // Of all milestones up to that position, which counts too.
    int64_t getAccumulatedTrophyPoints(int32_t position) const;
    GenericPrize::Prizes getAccumulatedRewards(int32_t position) const;
};
