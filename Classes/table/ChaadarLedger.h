#pragma once

#include "Classes/rooms/ChaadarGameState.h"
#include "Classes/table/TableLedger.h"

// Of a Chaadar game: the entry is gone once the seats are closed, and the place pays, the first one also in gems.
class ChaadarLedger : public TableLedger {
public:
    using TableLedger::TableLedger;

    static int64_t getGemsForPlace(int rank);

    void onRank(int rank, int64_t prize) override;

protected:
    int32_t entryPhase() const override { return ChaadarPhase::locked; }
    std::vector<Outcome> settle(const VADGameStateClass& state, const VADHandClass& own) override;
};
