#pragma once

#include "Classes/cards/ChaadarBoard.h"

#include <vector>

// What a card placed on the Chaadar board earns. The board's cells are numbered row by row from 0.
class ChaadarScoreCalculator {
public:
    using CardSet = VADHandClass::CardSet;

    // One score hand with its three cards for each line of three full cells through the position that earns points:
    // first horizontal, then vertical, then the two diagonals. Two or more lines earn a combo, which comes last and has
    // no cards. A card that lies on the board at the position already does not count.
    static std::vector<std::shared_ptr<ChaadarHand>> getScoreForPosition(const std::shared_ptr<ChaadarHand>& board,
                                                                         int8_t rows, int8_t columns, int8_t position,
                                                                         const std::shared_ptr<VadCardClass>& card);
    // The sum of what those hands score.
    static int64_t getPointsForPosition(const ChaadarBoard& board, int position, int cardId);
    // The points of three cards, 0 included.
    static std::shared_ptr<ChaadarHand> getScoreForCardListBasic(const CardSet& cards);

    static std::vector<CardSet> batchWithColor(const CardSet& cards);
    static std::vector<CardSet> batchWithRank(const CardSet& cards);
    static CardSet getStraight(const CardSet& cards);

    static void test() {}
};
