#pragma once

#include "Classes/cards/VADHandClass.h"

#include <span>
#include <vector>

class VADGameStateClass;

// Scores poker hands. The plain order of the scores is the order of the hands; equal scores are a tie.
//
// A score is the base of its category plus the ranks that count, one hexadecimal digit each, ace 0xE:
//   straight flush   0x10300110 + top rank            three of a kind  0x1000000 + rank, two kickers
//   four of a kind   0x10200100 + rank, kicker        two pair         0x110000 + high pair, low pair, kicker
//   full house       0x10200000 + three, pair         pair             0x100000 + pair, three kickers
//   flush            0x10100000 + five ranks          high card        five ranks
//   straight         0x10000000 + five ranks
// Bots compare with the borders of the categories. A digit that the cards do not supply is 0.
class ScoreCalculator {
public:
    using CardSet = VADHandClass::CardSet;

    // The score alone, without allocating anything. Takes any number of cards; ids outside 1 to 52 are left out, and a
    // card that is listed twice counts once.
    static int64_t getPackedScore(std::span<const int16_t> cardIds);

    // A new hand with the score, the category, and new cards: those that make the hand, then the kickers. A flush holds
    // all cards of its suit and a full house up to six. Null for an empty list.
    static std::shared_ptr<VADHandClass> getScoreForCardList(const CardSet& cards);

    // One group for each suit or rank, largest first.
    static std::vector<CardSet> batchWithColor(const CardSet& cards);
    static std::vector<CardSet> batchWithRank(const CardSet& cards);
    // The straight in a list that is sorted by rank, from its top down; six cards for A-7-6-5-4-3-2.
    static CardSet getStraight(const CardSet& cards);

    // The card that decided a pair, two pair or three of a kind at the showdown, or nothing. The participant need not
    // have won.
    static std::vector<int16_t> getKickerCards(const VADGameStateClass& state, int64_t id);

    // Writes the scores of a fixed list of hands to the standard output.
    static void test();
    // Runs calculateKickers over fixed deals and writes nothing.
    static void testKickerCards();
};

// The kicker of every player of a deal: two hole cards each, in order, and the board.
std::vector<std::vector<int16_t>> calculateKickers(const VADHandClass::CardSet& holeCards,
                                                   const VADHandClass::CardSet& boardCards);
