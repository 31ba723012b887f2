#pragma once

#include "Classes/table_games/poker/PokerCardLayer.h"

// The table of a tournament: tells the player what goes into the prize pool, and remembers games of a streak.
class SitNGoCardLayer : public PokerCardLayer {
public:
    static engine::RefPtr<SitNGoCardLayer> create() { return engine::makeAndInit<SitNGoCardLayer>(); }

    void updateMoneyInPreferences() override;
    void checkAndAddFutureEventForIncompleteSitngoGameInbetweenGame() override;

    // Remembers that a game of a streak has begun: whoever leaves it loses the streak. Once for each trophy.
    static void addFutureEventForIncompleteSitngoGame();
};
