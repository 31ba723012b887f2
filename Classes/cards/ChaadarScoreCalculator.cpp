#include "Classes/cards/ChaadarScoreCalculator.h"

#include "Classes/cards/CardGroups.h"
#include "Classes/cards/TeenPattiScoreCalculator.h"

namespace {

using CardSet = VADHandClass::CardSet;
using StatusText = VADHandClass::StatusText;

// A line is judged like a Teen Patti hand, but each category has fixed points.
struct LineValue {
    StatusText teenPatti;
    StatusText status;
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

struct Step {
    int row;
    int column;
};
constexpr Step directions[] = {{0, 1}, {1, 0}, {1, 1}, {1, -1}};

} // namespace

std::vector<std::shared_ptr<ChaadarHand>>
ChaadarScoreCalculator::getScoreForPosition(const std::shared_ptr<ChaadarHand>& board, int8_t rows, int8_t columns,
                                            int8_t position, const std::shared_ptr<VadCardClass>& card) {
    std::vector<std::shared_ptr<ChaadarHand>> lines;
    if (columns <= 0)
        return lines;
    const int row = position / columns;
    const int column = position % columns;

    // The card of a cell counted from the played one; null for an empty cell and outside the board.
    const auto cardAt = [&](const Step& direction, int distance) -> std::shared_ptr<VadCardClass> {
        const int r = row + direction.row * distance;
        const int c = column + direction.column * distance;
        if (r < 0 || r >= rows || c < 0 || c >= columns)
            return nullptr;
        return distance == 0 ? card : board->getCardAtPosition(static_cast<int8_t>(r * columns + c));
    };

    int64_t sum = 0;
    for (const Step& direction : directions) {
        for (int first = -2; first <= 0; ++first) {
            const CardSet line{cardAt(direction, first), cardAt(direction, first + 1), cardAt(direction, first + 2)};
            if (std::ranges::find(line, nullptr) != line.end())
                continue;
            auto hand = getScoreForCardListBasic(line);
            if (hand->getScore(0) < 1)
                continue;
            sum += hand->getScore(0);
            lines.push_back(std::move(hand));
        }
    }

    if (lines.size() >= 2) {
        const int64_t factor = lines.size() == 2 ? 1 : lines.size() == 3 ? 3 : 4;
        auto combo = std::make_shared<ChaadarHand>();
        combo->scores[0] = factor * sum;
        combo->statusText = StatusText::CHAADAR_Combo;
        lines.push_back(std::move(combo));
    }
    return lines;
}

std::shared_ptr<ChaadarHand> ChaadarScoreCalculator::getScoreForCardListBasic(const CardSet& cards) {
    const auto judged = TeenPattiScoreCalculator::getScoreForCardListBasic(cards);
    const auto* value = std::ranges::find(lineValues, judged->statusText, &LineValue::teenPatti);
    auto hand = std::make_shared<ChaadarHand>();
    hand->scores[0] = value->points;
    hand->statusText = value->status;
    hand->cardSets = std::move(judged->cardSets);
    return hand;
}

std::vector<CardSet> ChaadarScoreCalculator::batchWithColor(const CardSet& cards) {
    return groupsBySuit(cards);
}

std::vector<CardSet> ChaadarScoreCalculator::batchWithRank(const CardSet& cards) {
    return groupsByRank(cards);
}

CardSet ChaadarScoreCalculator::getStraight(const CardSet& cards) {
    return threeCardRun(cards);
}
