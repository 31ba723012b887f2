#pragma once

#include "Classes/cards/VADHandClass.h"

// Tells which kinds of starting hand two cards are; one hand can be several.
//
//   1            both cards jack or higher
//   2 to 14      a pair, from aces down to twos
//   100 to 112   the lower card, from ace down to two
//   0            no starting hand: fewer or more than two cards
class CardCombinationMatchingHelper {
public:
    static CardCombinationMatchingHelper& getInstance();

    bool hasCardCombinationType(const VADHandClass::CardSet& cards, int32_t code) const;
    // Ranks are 2 to 14; both give 0 for others.
    int32_t getCardType(int rank, int otherRank) const;
    int32_t getPairType(int rank) const;
};
