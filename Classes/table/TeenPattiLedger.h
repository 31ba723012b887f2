#pragma once

#include "Classes/table/TableLedger.h"

// Ledger of a Teen Patti table, where players can buy more chips during a round.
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
    // Finds out how many of the bought chips this state contains, and subtracts them from `chipsOnTheirWay`.
    void findBoughtChips(const VADGameStateClass& state, const VADHandClass& own);

    // Chips that the player has bought, but that the room's states don't contain yet.
    int64_t chipsOnTheirWay = 0;
    // The player's balance, bet and phase in the last state. The balance is -1 before the first state.
    int64_t lastBalance = -1;
    int64_t lastBet = 0;
    int32_t lastPhase = -1;
    // The player's chips at the start of the round, plus what they have bought since.
    int64_t chipsAtRoundStart = 0;
};
