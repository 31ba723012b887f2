/*
 * Chooses a Chaadar move by scoring every card of a hand on every free cell next to a laid card,
 * then taking one by rank. The level decides which rank is taken. The bot's own turn, a move for
 * another hand and the list of touching cells all work on the same board, which is built anew from
 * the state on each call.
 */
#include "Classes/rooms/ChaadarBot.h"

#include "Classes/cards/ChaadarScoreCalculator.h"
#include "Classes/rooms/ChaadarGameState.h"
#include "engine/core/Core.h"

namespace {

// Lies between the two limits below, so the bot itself plays a random one of its best moves.
constexpr int32_t ownLevel = 50;
constexpr int32_t bestFrom = 91;
constexpr int32_t worstUpTo = 20;
constexpr size_t choices = 4;

struct Candidate {
    int64_t points;
    int16_t cardId;
    int8_t position;
};

// Diagonal neighbours count too. The search also asks for cells just outside the board, such as
// row -1, and relies on cardAt returning 0 there. A board without cards has no touching cells, so
// nobody can move on it.
std::vector<int8_t> touchingPositions(const ChaadarBoard& board) {
    std::vector<int8_t> positions;
    for (int row = 0; row < board.rows; ++row) {
        for (int column = 0; column < board.columns; ++column) {
            bool touches = false;
            for (int r = row - 1; r <= row + 1; ++r) {
                for (int c = column - 1; c <= column + 1; ++c)
                    touches = touches || board.cardAt(r, c) != 0;
            }
            if (touches && board.cardAt(row, column) == 0)
                positions.push_back(static_cast<int8_t>(row * board.columns + column));
        }
    }
    return positions;
}

// If the state has no board hand, an empty hand is laid out instead.
ChaadarBoard layOut(const ChaadarGameState& state) {
    const auto board = std::static_pointer_cast<ChaadarHand>(state.getHandById(VADHandClass::boardId));
    static const ChaadarHand noCards;
    return {board ? *board : noCards, state.boardRows, state.boardColumns};
}

} // namespace

void ChaadarBot::setNextRandomDelay(const std::shared_ptr<VADGameStateClass>&) {
    // Gives 2000, 3000, 4000 or 5000 ms.
    randomDelayMs = 2000 + engine::random31() % 4 * 1000;
}

ChaadarCardMoveAction ChaadarBot::playTurnAndReturnMoveAction(const StatePtr& state) const {
    return playTurnAndReturnMoveActionForSID(state, botId, ownLevel);
}

ChaadarCardMoveAction ChaadarBot::playTurnAndReturnMoveActionForSID(const StatePtr& state, int64_t handId,
                                                                    int32_t level) {
    return getBestMove(state, handId, level).first;
}

std::vector<int8_t> ChaadarBot::getAllCardTouchingPositions(const StatePtr& state, int64_t) {
    return touchingPositions(layOut(*state));
}

std::pair<ChaadarCardMoveAction, int64_t> ChaadarBot::getBestMove(const StatePtr& state, int64_t handId,
                                                                  int32_t level) {
    // Without cards and positions, this is also the answer when there is no hand or no possible
    // move.
    ChaadarCardMoveAction move({}, {}, {}, handId, VADHandClass::boardId, {}, {});
    const auto hand = std::static_pointer_cast<ChaadarHand>(state->getHandById(handId));
    if (!hand)
        return {move, 0};

    const ChaadarBoard board = layOut(*state);
    const auto positions = touchingPositions(board);
    std::vector<Candidate> candidates;
    // One candidate for each pair of card and cell: 5 cards and 12 cells make 60. at() throws if
    // the hand has no card set, before the unchecked access below.
    candidates.reserve(positions.size() * hand->cardSets.at(0).size());
    for (const auto& card : hand->cardSets[0]) {
        for (const int8_t position : positions)
            candidates.push_back(
                {ChaadarScoreCalculator::getPointsForPosition(board, position, card->id), card->id, position});
    }
    if (candidates.empty())
        return {move, 0};

    // Sort only as much as needed to find the chosen move.
    size_t place = 0;
    // `place` counts from the best move, 0, and stays there for high levels. The random choice is
    // limited to the existing candidates, so with 3 of them it is 0, 1 or 2.
    if (level <= worstUpTo)
        place = candidates.size() - 1;
    else if (level < bestFrom)
        place = static_cast<size_t>(engine::random31()) % std::min(candidates.size(), choices);
    const auto chosen = candidates.begin() + static_cast<std::ptrdiff_t>(place);
    // Puts the candidate with that rank by descending points at `chosen`, and leaves the others
    // only partly ordered. Among equal points, which move comes first is unspecified.
    std::ranges::nth_element(candidates, chosen, std::ranges::greater(), &Candidate::points);
    move.cards = {chosen->cardId};
    move.fromPositions = {hand->getPositionForCard(chosen->cardId)};
    move.toPositions = {chosen->position};
    return {move, chosen->points};
}
