#pragma once

#include "Classes/table/TableLedger.h"

// Of a Teen Patti table, to which the player may bring more chips in the middle of a round.
class TeenPattiLedger : public TableLedger {
public:
    using TableLedger::TableLedger;

    void onBuyIn(int64_t amount) override;

protected:
    int64_t chipsAtTable(const VADGameStateClass& state, const VADHandClass& own) override;
    int64_t certainShare(const VADGameStateClass& state, const VADHandClass& own) const override;
    int64_t chipsAtStake(const VADGameStateClass& state, const VADHandClass& own) const override;
    std::vector<Outcome> settle(const VADGameStateClass& state, const VADHandClass& own) override;
    Outcome winUnseen(int64_t amount) const override;

private:
    // Of the chips bought since the last state, those that are not in this one.
    void findBoughtChips(const VADGameStateClass& state, const VADHandClass& own);

    // Bought, while the states that come were sent before the room knew of it.
    int64_t chipsOnTheirWay = 0;
    // Of the last state; -1 before the first.
    int64_t lastBalance = -1;
    int64_t lastBet = 0;
    int32_t lastPhase = -1;
    // All his chips when the round began, with what he has bought since.
    int64_t chipsAtRoundStart = 0;
};
