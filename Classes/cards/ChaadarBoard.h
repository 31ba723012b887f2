#pragma once

#include "Classes/cards/ChaadarHand.h"

#include <array>

// The cards of a Chaadar board, indexed by cell for fast look-ups. The cells are numbered row by row.
class ChaadarBoard {
public:
    ChaadarBoard(const ChaadarHand& board, int rowCount, int columnCount) : rows(rowCount), columns(columnCount) {
        for (const auto& [cardId, position] : board.positions) {
            const auto cell = static_cast<uint8_t>(position);
            if (cell < cells.size())
                cells[cell] = cardId;
        }
    }

    bool contains(int row, int column) const { return row >= 0 && row < rows && column >= 0 && column < columns; }
    // Returns the card's id, or 0 for a free cell and outside of the board.
    int cardAt(int row, int column) const {
        const int cell = row * columns + column;
        return contains(row, column) && cell < static_cast<int>(cells.size()) ? cells[static_cast<size_t>(cell)] : 0;
    }

    const int rows;
    const int columns;

private:
    // Card ids by cell, 0 for a free one. There is a cell for each position that an int8_t can hold.
    std::array<int, 128> cells{};
};
