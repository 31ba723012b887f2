#pragma once

#include "Classes/cards/VADHandClass.h"

#include <span>
#include <vector>

class VADGameStateClass;

// Scores poker hands. The higher score wins, and equal scores are a tie.
//
// A score is the base of its category plus the ranks that count, one hexadecimal digit each, ace 0xE:
//   straight flush   0x10300110 + top rank            three of a kind  0x1000000 + rank, two kickers
//   four of a kind   0x10200100 + rank, kicker        two pair         0x110000 + high pair, low pair, kicker
//   full house       0x10200000 + three, pair         pair             0x100000 + pair, three kickers
//   flush            0x10100000 + five ranks          high card        five ranks
//   straight         0x10000000 + five ranks
// Bots compare scores with the bases of the categories. Digits without a card are 0.
class ScoreCalculator {
public:
    using CardSet = VADHandClass::CardSet;

    // Returns only the score, without allocating memory. Takes any number of cards. Ids outside 1 to 52 are ignored,
    // and a card that is listed twice counts once.
    static int64_t getPackedScore(std::span<const int16_t> cardIds);

    // Returns a new hand with the score, the category, and new cards: those that make the hand, then the kickers. A
    // flush holds all cards of its suit, and a full house up to six cards. Returns null for an empty list.
    static std::shared_ptr<VADHandClass> getScoreForCardList(const CardSet& cards);

    // Return the cards in groups of one suit, or of one rank. The largest group comes first.
    static std::vector<CardSet> batchWithColor(const CardSet& cards);
    static std::vector<CardSet> batchWithRank(const CardSet& cards);
    // Returns the straight in a list that is sorted by rank, from its highest card down, or an empty list. It has five
    // cards, except that A-7-6-5-4-3-2 results in 7-6-5-4-3-2.
    static CardSet getStraight(const CardSet& cards);

    // Returns the participant's kicker at the showdown: the card that distinguishes their pair, two pair or three of a
    // kind from the most similar other hand. The participant may have won or lost. Returns an empty list if there is no
    // such card or if it's on the board.
    static std::vector<int16_t> getKickerCards(const VADGameStateClass& state, int64_t id);

    // Prints the scores of a fixed list of hands.
    static void test();
    // Runs calculateKickers for fixed deals, without any output.
    static void testKickerCards();
};

// Returns the result of getKickerCards() for each player in a deal. `holeCards` has two cards for each player, in
// order.
std::vector<std::vector<int16_t>> calculateKickers(const VADHandClass::CardSet& holeCards,
                                                   const VADHandClass::CardSet& boardCards);
