#pragma once

#include "Classes/rooms/CertainShare.h"
#include "Classes/rooms/PokerGameState.h"
#include "Classes/rooms/SitNGoConfigManager.h"
#include "Classes/table/PokerLedger.h"

// Ledger of a Sit-and-Go tournament. The chips at the table have no value outside. The buy-in is lost once all seats
// are taken, and the prize depends on the player's place.
class SitNGoLedger : public PokerLedger {
public:
    using PokerLedger::PokerLedger;

protected:
    int32_t entryPhase() const override { return PokerPhase::locked; }
    int64_t certainShare(const VADGameStateClass& state, const VADHandClass& own) const override {
        const auto store = SitNGoConfigManager::getInstance();
        const auto tournament = store ? store->getConfigForBuyIn(visit.game, visit.buyIn) : nullptr;
        return tournament ? CertainShare::inTournament(state, own.id, *tournament) : 0;
    }
};
