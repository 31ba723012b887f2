#pragma once

#include "Classes/cards/VadBetActionClass.h"
#include "Classes/table/TableLedger.h"

// Of a Blackjack table: each set that the player wins, loses or gets back. Until the cards are dealt his bet is still
// his, and who leaves in the middle of the results gets what he is due from them.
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
    // Of the player's sets, when the last phase began: the room takes a busted set's bet before it tells of the bust.
    std::vector<Bet> lastBets;
};
