#pragma once

#include "Classes/cards/VadBetActionClass.h"
#include "Classes/table/TableLedger.h"

// Ledger of a Blackjack table. After a split, the player has several sets of cards. The bet on each is won, lost or
// returned separately. The bet belongs to the player until the cards are dealt. A player who leaves while the results
// are shown still gets what they are owed.
class BlackJackLedger : public TableLedger {
public:
    using TableLedger::TableLedger;

protected:
    int64_t chipsAtTable(const VADGameStateClass& state, const VADHandClass& own) override;
    int64_t certainShare(const VADGameStateClass& state, const VADHandClass& own) const override;
    int64_t chipsAtStake(const VADGameStateClass& state, const VADHandClass& own) const override;
    std::vector<Outcome> settle(const VADGameStateClass& state, const VADHandClass& own) override;
    Outcome winUnseen(int64_t amount) const override;

private:
    struct Bet {
        VadBetActionClass::ActionType state{};
        int64_t amount = 0;
    };
    // The bets on the player's sets at the start of the last phase. Needed because the room has already taken the bet
    // when it reports a bust.
    std::vector<Bet> lastBets;
};
