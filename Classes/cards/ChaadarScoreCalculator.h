#pragma once

#include "Classes/cards/ChaadarBoard.h"

#include <vector>

// Calculates the points for placing a card on the Chaadar board. The board's cells are numbered row by row from 0.
class ChaadarScoreCalculator {
public:
    using CardSet = VADHandClass::CardSet;

    // Returns one hand for each line that earns points if the card is placed at the position. A line is three full
    // cells in a row. Horizontal lines come first, then vertical, then diagonal ones. Two or more lines also earn a
    // combo, which is the last hand and has no cards. A card that already lies at the position is ignored.
    static std::vector<std::shared_ptr<ChaadarHand>> getScoreForPosition(const std::shared_ptr<ChaadarHand>& board,
                                                                         int8_t rows, int8_t columns, int8_t position,
                                                                         const std::shared_ptr<VadCardClass>& card);
    // Returns the total points for placing the card at the position, including the combo.
    static int64_t getPointsForPosition(const ChaadarBoard& board, int position, int cardId);
    // Returns a hand with the points of three cards, which can be 0.
    static std::shared_ptr<ChaadarHand> getScoreForCardListBasic(const CardSet& cards);

    static std::vector<CardSet> batchWithColor(const CardSet& cards);
    static std::vector<CardSet> batchWithRank(const CardSet& cards);
    static CardSet getStraight(const CardSet& cards);

    static void test() {}
};
