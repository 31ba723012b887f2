/*
 * Scores a card that is placed on a Chaadar board. forEachLine() finds the full lines of three
 * through its cell, the Teen Patti calculator names the category of each, and lineValues turns
 * that into points. getScoreForPosition() returns a hand for each scoring line plus one for the
 * combo, while getPointsForPosition() adds up the same total without creating hands. A change to
 * the scoring rules must keep both results equal.
 */
#include "Classes/cards/ChaadarScoreCalculator.h"

#include "Classes/cards/CardGroups.h"
#include "Classes/cards/TeenPattiScoreCalculator.h"

namespace {

using CardSet = VADHandClass::CardSet;
using StatusText = VADHandClass::StatusText;

// The points for a line of three cards, by its category in Teen Patti.
struct LineValue {
    StatusText teenPatti;
    StatusText status;
    // 0 means that the line doesn't score and doesn't count towards a combo.
    int64_t points;
};
constexpr LineValue lineValues[] = {
    {StatusText::TPT_TheeOfAKind, StatusText::CHAADAR_Trio, 100},
    {StatusText::TPT_StraightFlush, StatusText::CHAADAR_PureSequence, 60},
    {StatusText::TPT_NormalRun, StatusText::CHAADAR_Sequence, 40},
    {StatusText::TPT_Flush, StatusText::CHAADAR_Color, 20},
    {StatusText::TPT_Pair, StatusText::CHAADAR_Pair, 10},
    {StatusText::TPT_HighCard, StatusText::CHAADAR_Pair, 0},
};

// The category must have a row in lineValues, because the search result is used without a check.
// That's why high card is listed as well.
const LineValue& valueOf(StatusText teenPatti) {
    return *std::ranges::find(lineValues, teenPatti, &LineValue::teenPatti);
}

struct Step {
    int row;
    int column;
};
// Four directions are enough, since forEachLine() walks each of them both ways.
constexpr Step directions[] = {{0, 1}, {1, 0}, {1, 1}, {1, -1}};

// Places the card at the position, and calls `visit` for each line of three full cells that contains it. `visit` gets
// the ids of the three cards. The board isn't changed.
template <typename Visit>
void forEachLine(const ChaadarBoard& board, int position, int cardId, Visit visit) {
    // Needs at least one column. With 5 columns, position 7 is row 1, column 2.
    const int row = position / board.columns;
    const int column = position % board.columns;
    if (!board.contains(row, column))
        return;
    for (const Step& step : directions) {
        const auto cardAt = [&](int distance) {
            return board.cardAt(row + step.row * distance, column + step.column * distance);
        };
        // The placed card is in the middle, so each of the three windows of three below contains
        // it. Cells outside of the board read as 0, which rules out lines across the edge.
        const std::array cards{cardAt(-2), cardAt(-1), cardId, cardAt(1), cardAt(2)};
        for (size_t first = 0; first <= 2; ++first) {
            const std::span<const int, 3> line(cards.data() + first, 3);
            if (line[0] != 0 && line[1] != 0 && line[2] != 0)
                visit(line);
        }
    }
}

// Returns the factor for the bonus for several lines. The bonus is the sum of the lines' points times this factor.
int64_t getComboFactor(size_t lines) {
    // Indexed by the number of scoring lines. A single line gets no bonus, and more than four
    // lines use the last factor.
    constexpr int64_t factors[] = {0, 0, 1, 3, 4};
    return factors[std::min(lines, std::size(factors) - 1)];
}

} // namespace

std::vector<std::shared_ptr<ChaadarHand>>
ChaadarScoreCalculator::getScoreForPosition(const std::shared_ptr<ChaadarHand>& board, int8_t rows, int8_t columns,
                                            int8_t position, const std::shared_ptr<VadCardClass>& card) {
    std::vector<std::shared_ptr<ChaadarHand>> lines;
    // forEachLine() divides by the number of columns.
    if (columns <= 0)
        return lines;
    int64_t sum = 0;
    forEachLine(ChaadarBoard(*board, rows, columns), position, card->id, [&](std::span<const int, 3> line) {
        if (valueOf(TeenPattiScoreCalculator::getCategory(line)).points < 1)
            return;
        CardSet cards;
        for (const int cardId : line)
            cards.push_back(std::make_shared<VadCardClass>(cardId));
        lines.push_back(getScoreForCardListBasic(cards));
        sum += lines.back()->getScore(0);
    });

    // The combo comes last and holds only the bonus. A pair and a sequence give 10 + 40 = 50, the
    // factor for two lines is 1, so the combo adds another 50 and all entries together make 100.
    if (const int64_t factor = getComboFactor(lines.size())) {
        auto combo = std::make_shared<ChaadarHand>();
        combo->scores[0] = factor * sum;
        combo->statusText = StatusText::CHAADAR_Combo;
        lines.push_back(std::move(combo));
    }
    return lines;
}

int64_t ChaadarScoreCalculator::getPointsForPosition(const ChaadarBoard& board, int position, int cardId) {
    int64_t sum = 0;
    size_t lines = 0;
    forEachLine(board, position, cardId, [&](std::span<const int, 3> line) {
        const int64_t points = valueOf(TeenPattiScoreCalculator::getCategory(line)).points;
        sum += points;
        lines += points > 0;
    });
    // The 1 stands for the lines themselves, the factor for the combo. Three lines worth 70
    // together give 70 * (1 + 3) = 280.
    return sum * (1 + getComboFactor(lines));
}

// Lets Teen Patti judge the cards, then replaces its score and status with those of Chaadar and
// takes over its card sets.
std::shared_ptr<ChaadarHand> ChaadarScoreCalculator::getScoreForCardListBasic(const CardSet& cards) {
    const auto judged = TeenPattiScoreCalculator::getScoreForCardListBasic(cards);
    const LineValue& value = valueOf(judged->statusText);
    auto hand = std::make_shared<ChaadarHand>();
    hand->scores[0] = value.points;
    hand->statusText = value.status;
    hand->cardSets = std::move(judged->cardSets);
    return hand;
}

std::vector<CardSet> ChaadarScoreCalculator::batchWithColor(const CardSet& cards) {
    return groupsBySuit(cards);
}

std::vector<CardSet> ChaadarScoreCalculator::batchWithRank(const CardSet& cards) {
    return groupsByRank(cards);
}

// The cards must already be sorted by rank, highest first.
CardSet ChaadarScoreCalculator::getStraight(const CardSet& cards) {
    return threeCardRun(cards);
}
