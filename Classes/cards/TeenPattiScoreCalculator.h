#pragma once

#include "Classes/cards/VADHandClass.h"

#include <span>
#include <vector>

class TeenPattiGameState;

// Scores three-card hands: a higher number is a better hand, equal numbers are equal hands. Which of them wins is the
// room's rule.
//
// A score is the base of its category plus the ranks that count, one hexadecimal digit each, ace 0xE:
//   trio 0x10000000 + rank; pure sequence 0x1000000, run 0x100000 and same colour 0x10000 + three ranks;
//   pair 0x2000 + pair, other card; high card: three ranks.
// A-2-3 counts as E,2,3, the second best run.
class TeenPattiScoreCalculator {
public:
    using CardSet = VADHandClass::CardSet;

    // A new hand with the score, the category and new cards. In the variations with jokers each joker becomes the card
    // that makes the best hand, and the result shows that card.
    static std::shared_ptr<VADHandClass> getScoreForCardList(const CardSet& cards,
                                                             const std::shared_ptr<TeenPattiGameState>& state);
    // Without jokers.
    static std::shared_ptr<VADHandClass> getScoreForCardListBasic(const CardSet& cards);

    // The category of three cards, without jokers.
    static VADHandClass::StatusText getCategory(std::span<const int, 3> cardIds);

    static std::vector<CardSet> batchWithColor(const CardSet& cards);
    static std::vector<CardSet> batchWithRank(const CardSet& cards);
    // The run among the first three ranks of a sorted list, or nothing.
    static CardSet getStraight(const CardSet& cards);

    // Writes the scores of a fixed list of hands to the standard output.
    static void test();
};
