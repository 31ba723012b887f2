#pragma once

#include "Classes/table_games/poker/PokerCardLayer.h"

// The table of a Sit-and-Go tournament. Also shows what the player paid into the prize pool. In streak events, where
// players lose their crowns if they leave a game, it records that they have begun one.
class SitNGoCardLayer : public PokerCardLayer {
public:
    static engine::RefPtr<SitNGoCardLayer> create() { return engine::makeAndInit<SitNGoCardLayer>(); }

    void updateMoneyInPreferences() override;
    void checkAndAddFutureEventForIncompleteSitngoGameInbetweenGame() override;

    // In a streak event, records that the player has begun a game. If they leave it, they lose their crowns. Does
    // nothing if there is already a record for the event's trophy, or if the game is over.
    void addFutureEventForIncompleteSitngoGame();
};
