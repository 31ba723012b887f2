#pragma once

#include "Classes/rooms/PokerGameState.h"
#include "Classes/table/PokerLedger.h"

// Of a tournament: the chips at the table are no money. The buy-in is gone once the seats are closed, the place pays.
class SitNGoLedger : public PokerLedger {
public:
    using PokerLedger::PokerLedger;

protected:
    int32_t entryPhase() const override { return PokerPhase::locked; }
};
