#pragma once

#include "Classes/table_games/poker/PokerCardLayer.h"

// The table of a Sit-and-Go tournament. Also shows what the player paid into the prize pool. In events with streaks, it
// records that the player has begun a game, since leaving the game ends their streak.
class SitNGoCardLayer : public PokerCardLayer {
public:
    static engine::RefPtr<SitNGoCardLayer> create() { return engine::makeAndInit<SitNGoCardLayer>(); }

    void updateMoneyInPreferences() override;
    void checkAndAddFutureEventForIncompleteSitngoGameInbetweenGame() override;

    // In an event with streaks, records that the player has begun a game. If they leave the game, their streak ends.
    // Does nothing if there is already a record for the event's trophy, or if the game is over.
    void addFutureEventForIncompleteSitngoGame();
};
