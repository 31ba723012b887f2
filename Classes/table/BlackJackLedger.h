#pragma once

#include "Classes/table/TableLedger.h"

// Of a Blackjack table: who leaves in the middle of a round gets what he is still due from it.
class BlackJackLedger : public TableLedger {
public:
    using TableLedger::TableLedger;

protected:
    int64_t chipsOnLeaving(const VADGameStateClass& state, const VADHandClass& own) override;
};
