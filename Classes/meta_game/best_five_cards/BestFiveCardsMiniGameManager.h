#pragma once

#include "Classes/meta_game/best_five_cards/BestFiveCardsMiniGameConfig.h"

// What each hand is worth at Best Five Cards, and what the running game has brought. A hand is worth nothing while it
// is not the running event's game. Main thread only.
class BestFiveCardsMiniGameManager {
public:
    static BestFiveCardsMiniGameManager& getInstance();

    // Null when there is none, whether the event runs or not.
    std::shared_ptr<BestFiveCardsMiniGameConfig> getConfig() const;
    bool sanityCheck() const;
    int64_t getTrophyPointsBasedOnHandStatusText(const std::string& hand) const;
    GenericPrize::Prizes getGenericPrizeBasedOnHandStatusText(const std::string& hand) const;

    void addUserRewards(const GenericPrize::Prizes& prizes);
    void increaseTrophyPoints(int64_t points) { trophyPoints += points; }
    void clearUserProgress();

    // Of the running game.
    int64_t trophyPoints = 0;
    GenericPrize::Prizes rewards;
};
