/*
 * Deals rounds in which each player gets two drawn cards and one joker. The jokers go back to the
 * bottom of the deck after every shuffle, and dealing takes them out by id instead of drawing
 * them.
 */
#include "Classes/cards/TPTJokerGameState.h"

TPTJokerGameState::TPTJokerGameState(int seats, int64_t turnTimeout, int64_t boot, int64_t minimumBuyIn,
                                     int64_t maximumBuyIn, int64_t blindBetLimit, int64_t chaalBetLimit,
                                     int64_t potAmountLimit)
    : TeenPattiGameState(seats, turnTimeout, boot, minimumBuyIn, maximumBuyIn, blindBetLimit, chaalBetLimit,
                         potAmountLimit) {
    gameVariation = EGameVariation::TPT_JOKER;
}

void TPTJokerGameState::initializeDeck() {
    TeenPattiGameState::initializeDeck();
    addJokersToDeck();
}

void TPTJokerGameState::collectAllToDeckAndFlush() {
    takeCardsBackAndShuffle();
    addJokersToDeck();
}

void TPTJokerGameState::addJokersToDeck() {
    const auto deck = getHandById(VADHandClass::deckId);
    for (const int16_t joker : jokerCardIds)
        deck->addCardAtBottom(joker, 0)->setFaceUpOwner(false);
}

void TPTJokerGameState::distribute3Each() {
    const auto deck = getHandById(VADHandClass::deckId);
    HandList players = getPlayerHandList();
    // Only this local copy of the list shrinks, so the table keeps its folded hands.
    std::erase_if(players, [](const auto& hand) { return hand->hasFolded(); });
    for (const auto& hand : players)
        dealBlind(*deck, *hand, 2);
    for (size_t i = 0; i < players.size(); ++i) {
        // The first remaining player gets the first joker id, the second player the next. With
        // more players than ids, at() throws.
        const int16_t joker = jokerCardIds.at(i);
        deck->removeCard(joker, 0);
        players[i]->addCard(joker, 0)->setFaceUpOwner(false);
    }
}
