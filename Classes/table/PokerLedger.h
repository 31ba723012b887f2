#pragma once

#include "Classes/table/TableLedger.h"

// Of a poker table: each pot that the player wins, and each hand that he loses.
class PokerLedger : public TableLedger {
public:
    using TableLedger::TableLedger;

protected:
    std::vector<Outcome> settle(const VADGameStateClass& state, const VADHandClass& own) override;
};
