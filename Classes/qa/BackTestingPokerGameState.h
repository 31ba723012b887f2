#pragma once

#include "Classes/rooms/PokerGameState.h"

class RCGamePlayRecord;

// The state of a table whose board gets the cards of a recorded hand.
class BackTestingPokerGameState : public PokerGameState {
public:
    BackTestingPokerGameState(int seats, int64_t smallBlind, int64_t minimumBuyIn, int64_t maximumBuyIn,
                              int64_t turnTimeout, std::shared_ptr<RCGamePlayRecord> record);

    void add1CardToTableAfterTurn() override;
    void add5CardsToTable() override;

private:
    // Deals this many cards of the recorded board. Cards that are missing in the record come from the deck.
    void dealRecordedCards(int count);

    std::shared_ptr<RCGamePlayRecord> replayRecord;
};
