#pragma once

#include "Classes/cards/VADHandClass.h"

#include <span>
#include <vector>

class TeenPattiGameState;

// Scores three-card hands. A higher score is a better hand, and equal scores are a tie. The game's variation decides
// whether the better or the worse hand wins.
//
// A score is the base of its category plus the ranks that count, one hexadecimal digit each, ace 0xE:
//   trio            0x10000000 + rank             same colour (one suit)   0x10000 + three ranks
//   pure sequence   0x1000000 + three ranks       pair                     0x2000 + pair, other card
//   run             0x100000 + three ranks        high card                three ranks
// A pure sequence is a run of one suit.
// A-2-3 counts as E,2,3, the second best run.
class TeenPattiScoreCalculator {
public:
    using CardSet = VADHandClass::CardSet;

    // Returns a new hand with the score, the category and new cards. In variations with jokers, each joker is replaced
    // by the card that makes the best hand.
    static std::shared_ptr<VADHandClass> getScoreForCardList(const CardSet& cards,
                                                             const std::shared_ptr<TeenPattiGameState>& state);
    // Scores the cards without jokers.
    static std::shared_ptr<VADHandClass> getScoreForCardListBasic(const CardSet& cards);

    // Returns the category of three cards, without jokers.
    static VADHandClass::StatusText getCategory(std::span<const int, 3> cardIds);

    static std::vector<CardSet> batchWithColor(const CardSet& cards);
    static std::vector<CardSet> batchWithRank(const CardSet& cards);
    // Takes a list that is sorted by rank. Returns the cards of its first three ranks if they are a run, otherwise an
    // empty list.
    static CardSet getStraight(const CardSet& cards);

    // Prints the scores of a fixed list of hands.
    static void test();
};
