#pragma once

#include "Classes/meta_game/poker_blitz/PokerBlitzMiniGameConfig.h"

// The times and prizes of Zeviv Udazo. Getters return 0 or nothing unless the running event has this game. Main thread
// only.
class PokerBlitzMiniGameManager {
public:
    static PokerBlitzMiniGameManager& getInstance();

    // Returns null if there is none. Also works while the event isn't running.
    std::shared_ptr<PokerBlitzMiniGameConfig> getConfig() const;
    bool sanityCheck() const;
    // Return the seconds on the clock at the start of the game, and after buying extra time.
    int64_t getGameTime() const;
    int64_t getExtraPurchaseTime() const;
    PokerBlitzMileStone::Records getMileStones() const;
    // Returns null if there is no such milestone.
    std::shared_ptr<PokerBlitzMileStone> getMileStone(int32_t position) const;
    // Return the points and the prizes of all milestones up to and including that position.
    int64_t getAccumulatedTrophyPoints(int32_t position) const;
    GenericPrize::Prizes getAccumulatedRewards(int32_t position) const;
};
