/*
 * Plays Teen Patti with a deck of tens to aces. Both ways of preparing the deck let inherited code
 * act first, then remove the lower ranks.
 */
#include "Classes/cards/TJQKAGameState.h"

TJQKAGameState::TJQKAGameState(int seats, int64_t turnTimeout, int64_t boot, int64_t minimumBuyIn, int64_t maximumBuyIn,
                               int64_t blindBetLimit, int64_t chaalBetLimit, int64_t potAmountLimit)
    : TeenPattiGameState(seats, turnTimeout, boot, minimumBuyIn, maximumBuyIn, blindBetLimit, chaalBetLimit,
                         potAmountLimit) {
    gameVariation = EGameVariation::TPT_TJQKA;
}

void TJQKAGameState::initializeDeck() {
    TeenPattiGameState::initializeDeck();
    removeOtherCardsThanTJQKFromDeck();
}

void TJQKAGameState::collectAllToDeckAndFlush() {
    takeCardsBackAndShuffle();
    // Must follow the return of the cards. Erasing keeps the remaining cards in their shuffled
    // order.
    removeOtherCardsThanTJQKFromDeck();
}

void TJQKAGameState::removeOtherCardsThanTJQKFromDeck() {
    // The deck's hand must already exist here.
    std::erase_if(getHandById(VADHandClass::deckId)->cardSets.at(0),
                  [](const auto& card) { return VadCardClass::getRankFromId(card->id) < 10; });
}
