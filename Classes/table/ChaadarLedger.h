#pragma once

#include "Classes/rooms/ChaadarGameState.h"
#include "Classes/table/TableLedger.h"

// Ledger of a Chaadar game. The entry fee is lost once all seats are taken. The prize depends on the player's place,
// and the winner also gets gems.
class ChaadarLedger : public TableLedger {
public:
    using TableLedger::TableLedger;

    static int64_t getGemsForPlace(int rank);

    void onRank(int rank, int64_t prize) override;

protected:
    int32_t entryPhase() const override { return ChaadarPhase::locked; }
    std::vector<Outcome> settle(const VADGameStateClass& state, const VADHandClass& own) override;
};
