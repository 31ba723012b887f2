#pragma once

#include "Classes/table_games/poker/PokerCardLayer.h"

// The table of a tournament: the entry goes into the prize pool once, and the chips on the table are no money.
class SitNGoCardLayer : public PokerCardLayer {
public:
    static engine::RefPtr<SitNGoCardLayer> create() { return engine::makeAndInit<SitNGoCardLayer>(); }

    void updateMoneyInPreferences() override;
    void checkAndAddFutureEventForIncompleteSitngoGameInbetweenGame() override;

    // Remembers that a game of a streak has begun: whoever leaves it loses the streak. Once for each trophy.
    static void addFutureEventForIncompleteSitngoGame();

private:
    // Until the table leaves the phase in which the tournament starts.
    bool prizePoolSubmitted = false;
};
