#pragma once

#include "Classes/rooms/ChaadarGameState.h"
#include "Classes/table/TableLedger.h"

// Of a Chaadar game: the entry is gone once the seats are closed, and the place pays.
class ChaadarLedger : public TableLedger {
public:
    using TableLedger::TableLedger;

protected:
    int32_t entryPhase() const override { return ChaadarPhase::locked; }
};
