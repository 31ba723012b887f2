#pragma once

#include "Classes/cards/VADHandClass.h"

// Checks whether two cards are a certain kind of starting hand. Each kind has a code, and a hand can match several:
//
//   1            both cards jack or higher
//   2 to 14      a pair, from aces down to twos
//   100 to 112   the lower card, from ace down to two
//   0            no starting hand: fewer or more than two cards
class CardCombinationMatchingHelper {
public:
    static CardCombinationMatchingHelper& getInstance();

    bool hasCardCombinationType(const VADHandClass::CardSet& cards, int32_t code) const;
    // Return the code of a kind of starting hand for ranks from 2 to 14. getCardType() returns the code for the lower
    // card, and getPairType() the one for a pair of this rank. If a rank is invalid, getCardType() uses the other. If
    // there is no valid rank, both return 0.
    int32_t getCardType(int rank, int otherRank) const;
    int32_t getPairType(int rank) const;
};
