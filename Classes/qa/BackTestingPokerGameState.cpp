/*
 * Fills the board of a replayed hand with the recorded cards. Both overrides work out from the
 * cards already on the board how many are due, and dealRecordedCards() uses the same count as its
 * position in the record. So there is no separate counter to keep in step.
 */
#include "Classes/qa/BackTestingPokerGameState.h"

#include "Classes/rooms/RCGamePlayRecord.h"

BackTestingPokerGameState::BackTestingPokerGameState(int seats, int64_t smallBlind, int64_t minimumBuyIn,
                                                     int64_t maximumBuyIn, int64_t turnTimeout,
                                                     std::shared_ptr<RCGamePlayRecord> record)
    : PokerGameState(seats, smallBlind, minimumBuyIn, maximumBuyIn, turnTimeout), replayRecord(std::move(record)) {}

void BackTestingPokerGameState::add1CardToTableAfterTurn() {
    const int count = getHandById(VADHandClass::boardId)->getNumCards(0);
    // An empty board gets the three cards of the flop, and a board of three or four gets the turn
    // or river. With five cards nothing happens.
    if (count == 0)
        dealRecordedCards(3);
    else if (count == 3 || count == 4)
        dealRecordedCards(1);
}

void BackTestingPokerGameState::add5CardsToTable() {
    // After a flop, for example, this deals 5 - 3 = 2 cards.
    dealRecordedCards(5 - getHandById(VADHandClass::boardId)->getNumCards(0));
}

void BackTestingPokerGameState::dealRecordedCards(int count) {
    const auto deck = getHandById(VADHandClass::deckId);
    const auto board = getHandById(VADHandClass::boardId);
    const auto& recorded = *replayRecord->getTablecards();
    for (int i = 0; i < count; ++i) {
        // Read again in each pass because the board grows. A card drawn as a replacement also
        // takes up a position, so the following recorded cards keep theirs.
        const auto next = static_cast<size_t>(board->getNumCards(0));
        if (next < recorded.size() && deck->getSetIndexOfCard(recorded[next]->id) != -1) {
            deck->removeCard(recorded[next]->id, 0);
            board->addCard(recorded[next]->id, 0)->setFaceUpPublic(true);
        } else {
            board->drawFrom(*deck, 0).setFaceUpPublic(true);
        }
    }
}
