#pragma once

#include "Classes/meta_game/best_five_cards/BestFiveCardsMiniGameConfig.h"

// What the hands are worth in Best Five Cards, and what the player has earned in the running game. Hands are worth
// nothing unless the running event has this game. Main thread only.
class BestFiveCardsMiniGameManager {
public:
    static BestFiveCardsMiniGameManager& getInstance();

    // Returns null if there is none. Also works while the event isn't running.
    std::shared_ptr<BestFiveCardsMiniGameConfig> getConfig() const;
    bool sanityCheck() const;
    int64_t getTrophyPointsBasedOnHandStatusText(const std::string& hand) const;
    GenericPrize::Prizes getGenericPrizeBasedOnHandStatusText(const std::string& hand) const;

    void addUserRewards(const GenericPrize::Prizes& prizes);
    void increaseTrophyPoints(int64_t points) { trophyPoints += points; }
    void clearUserProgress();

    // Earned in the running game.
    int64_t trophyPoints = 0;
    GenericPrize::Prizes rewards;
};
