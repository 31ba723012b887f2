#pragma once

#include "Classes/cards/VADHandClass.h"

// Checks whether two cards are a certain kind of starting hand. Each kind has a code, and a hand can match several:
//
//   1            both cards are jacks or higher
//   2 to 14      a pair: 2 for aces, 3 for kings, down to 14 for twos
//   100 to 112   any two cards, by the lower one: 100 for an ace, 101 for a king, down to 112 for a two
//   0            no starting hand, since there are fewer or more than two cards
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
