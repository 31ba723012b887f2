#pragma once

#include "Classes/table/TableLedger.h"

// Ledger of a poker table. It records each pot that the player wins, and each hand that they lose.
class PokerLedger : public TableLedger {
public:
    using TableLedger::TableLedger;

protected:
    int64_t certainShare(const VADGameStateClass& state, const VADHandClass& own) const override;
    int64_t chipsAtStake(const VADGameStateClass& state, const VADHandClass& own) const override;
    std::vector<Outcome> settle(const VADGameStateClass& state, const VADHandClass& own) override;
    Outcome winUnseen(int64_t amount) const override;
};
