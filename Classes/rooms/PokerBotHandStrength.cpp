/*
 * Estimates a player's chance of winning by scoring the player's cards together with the board and
 * looking the score up in a table for the stage of the hand. Corrections follow for top pair, two
 * pair, a board with four cards of one suit, and few opponents. Their order matters, because the
 * later ones compare the already corrected number with a threshold. The strength meter rescales
 * the same estimate, and the best hand is scored from the same joined cards.
 */
#include "Classes/cards/ScoreCalculator.h"
#include "Classes/cards/VADGameStateClass.h"
#include "Classes/rooms/PokerBot.h"

namespace {

using HandPtr = std::shared_ptr<VADHandClass>;
using CardSet = VADHandClass::CardSet;

constexpr int64_t twoPair = 0x110000;
constexpr int64_t anyPair = 0x100000;
constexpr int64_t aceHigh = 0xe0000;

// The chance of winning with at least this score: in general, and if one of the player's cards belongs to the top pair.
struct Step {
    int64_t score;
    float probability;
    float withTopPair;
};

// In all three tables the rows run from the highest score down, since the first row that the score
// reaches counts. The last row starts at 0, so every score that isn't negative finds a row.
constexpr Step preflopSteps[] = {
    {0x10e000, 0.9f, 0.9f},   {0x10d000, 0.85f, 0.85f}, {0x10c000, 0.83f, 0.83f}, {0x10b000, 0.81f, 0.81f},
    {0x10a000, 0.75f, 0.75f}, {anyPair, 0.72f, 0.72f},  {aceHigh, 0.68f, 0.68f},  {0xd0000, 0.6f, 0.6f},
    {0xc0000, 0.55f, 0.55f},  {0x90000, 0.45f, 0.45f},  {0, 0.35f, 0.35f},
};
constexpr Step flopSteps[] = {
    {0x10000000, 0.9f, 0.9f}, {0x1000000, 0.85f, 0.88f}, {twoPair, 0.8f, 0.8f},   {0x10b000, 0.7f, 0.75f},
    {anyPair, 0.6f, 0.7f},    {aceHigh, 0.55f, 0.55f},   {0xd0000, 0.53f, 0.53f}, {0xc0000, 0.52f, 0.52f},
    {0xb0000, 0.5f, 0.5f},    {0xa0000, 0.4f, 0.4f},     {0, 0.35f, 0.35f},
};
constexpr Step lateSteps[] = {
    {0x10000000, 0.9f, 0.9f}, {0x1000000, 0.85f, 0.85f}, {twoPair, 0.8f, 0.8f},   {0x10c000, 0.75f, 0.78f},
    {0x10b000, 0.7f, 0.75f},  {0x10a000, 0.65f, 0.7f},   {0x109000, 0.6f, 0.65f}, {0x108000, 0.5f, 0.5f},
    {0x107000, 0.45f, 0.45f}, {0x106000, 0.42f, 0.42f},  {0, 0.35f, 0.35f},
};

int rankOf(const std::shared_ptr<VadCardClass>& card) {
    return VadCardClass::getRankFromId(card->id);
}

int64_t scoreOf(const CardSet& cards) {
    std::array<int16_t, 52> ids;
    // Cards beyond the 52 places of the array are left out instead of being written past its end.
    const size_t count = std::min(cards.size(), ids.size());
    std::transform(cards.begin(), cards.begin() + static_cast<std::ptrdiff_t>(count), ids.begin(),
                   [](const auto& card) { return card->id; });
    return ScoreCalculator::getPackedScore(std::span(ids).first(count));
}

// A hand that the state doesn't have yields an empty set, so a board that is absent can be joined
// like any other.
CardSet cardsOf(const VADGameStateClass& state, int64_t handId) {
    const HandPtr hand = state.getHandById(handId);
    return hand ? hand->getCardList(0) : CardSet();
}

CardSet joined(const CardSet& holeCards, const CardSet& board) {
    CardSet all;
    all.reserve(holeCards.size() + board.size());
    all.insert(all.end(), holeCards.begin(), holeCards.end());
    all.insert(all.end(), board.begin(), board.end());
    return all;
}

size_t largestSuit(const CardSet& cards) {
    std::array<size_t, 4> counts{};
    // The remainder keeps the index within the four counters, whatever the suit number is.
    for (const auto& card : cards)
        ++counts[static_cast<size_t>(VadCardClass::getSuitFromId(card->id)) % 4];
    return std::ranges::max(counts);
}

// Returns the chance of winning with two pair. It's lower if the board has pairs, which everybody shares.
float twoPairProbability(const CardSet& holeCards, int64_t boardScore, size_t cardCount, bool topPair) {
    // Everybody shares two pair that lie on the board, so with all seven cards a high card of the
    // player's own decides between 0.68 and 0.6.
    if (boardScore >= twoPair) {
        if (cardCount < 7)
            return 0.65f;
        const bool hasKing = holeCards.size() == 2 && PokerBot::getNumberOfCardsAboveRank(holeCards, 12) > 0;
        return hasKing ? 0.68f : 0.6f;
    }
    if (boardScore >= anyPair)
        return topPair ? 0.78f : 0.7f;
    return 0.8f;
}

} // namespace

float PokerBot::getWinningProbability(const StatePtr& state, int64_t handId) {
    if (!state || !state->getHandById(handId))
        return 0.5f;
    const CardSet holeCards = cardsOf(*state, handId);
    const CardSet board = cardsOf(*state, VADHandClass::boardId);
    const CardSet all = joined(holeCards, board);
    // The tables cover two to seven cards. Any other number gets the neutral 0.5.
    if (all.size() < 2 || all.size() > 7)
        return 0.5f;

    const int64_t score = scoreOf(all);
    const int64_t boardScore = scoreOf(board);
    // Two cards are looked up in the preflop table, three to five in the flop table, and six or
    // seven in the late one.
    const std::span<const Step> steps = all.size() == 2   ? std::span<const Step>(preflopSteps)
                                        : all.size() <= 5 ? std::span<const Step>(flopSteps)
                                                          : std::span<const Step>(lateSteps);
    // On the flop, a score of 0x10c000 misses the row of two pair and stops at 0x10b000, which
    // gives 0.7, or 0.75 with top pair.
    const Step& step = *std::ranges::find_if(steps, [score](const Step& s) { return score >= s.score; });
    float probability = step.probability;
    if (all.size() == 2) {
        // An ace with another card above rank 10 gets 0.71 instead of 0.68, just below the 0.72 of
        // the lowest pairs.
        if (step.score == aceHigh && getNumberOfCardsAboveRank(holeCards, 10) == 2)
            probability = 0.71f;
    } else {
        const bool hasTwoPair = step.score == twoPair;
        // Hands better than a pair are checked too: a flop score in the 0x1000000 row gets 0.88
        // instead of 0.85 with top pair. Two pair goes first below, because its row has the same
        // value in both columns.
        const bool topPair = score >= anyPair && hasTopPair(state, handId, holeCards, board, all);
        if (hasTwoPair)
            probability = twoPairProbability(holeCards, boardScore, all.size(), topPair);
        else if (topPair)
            probability = step.withTopPair;
        // The next function needs the cards grouped by suit, but only if four board cards have the same suit.
        const bool fourSuited = largestSuit(board) == 4;
        adjustProbabilityForTableFlush(holeCards, score, boardScore, probability, hasTwoPair,
                                       fourSuited ? ScoreCalculator::batchWithColor(board) : CardGroups(),
                                       fourSuited ? ScoreCalculator::batchWithColor(all) : CardGroups());
    }

    // Fewer opponents mean better chances.
    if (static_cast<double>(probability) < 0.68) {
        // The bonus is a part of what is missing to 1, so the chance can't exceed 1. From 0.5 it
        // leads to about 0.571 with three players and 0.583 with two.
        const int players = state->getNumberOfPlayerHands();
        if (players == 3)
            probability += (1 - probability) / 7;
        else if (players == 2)
            probability += (1 - probability) / 6;
    }
    return probability;
}

void PokerBot::adjustProbabilityForTableFlush(const CardSet& holeCards, int64_t score, int64_t boardScore,
                                              float& probability, bool hasTwoPair, const CardGroups& boardSuits,
                                              const CardGroups& allSuits) {
    // Five board cards of one suit also end up here, because the caller then passes no groups.
    if (boardSuits.empty() || boardSuits.front().size() != 4) {
        // The player's cards add little to the board.
        const bool boardPlays =
            boardScore > 0 && static_cast<double>(static_cast<float>(score) / static_cast<float>(boardScore)) < 1.1;
        // If a board score is nearly as good as the player's, 0.75 drops to 0.525. A score of
        // 0x100000 against 0xe0000 on the board is about 1.14 times as high, so it isn't reduced.
        // Two pair is left out because twoPairProbability has already weighed the board.
        if (!hasTwoPair && boardPlays && static_cast<double>(probability) > 0.65)
            probability *= 0.7f;
        return;
    }
    // The player has no card of the suit that four board cards share, while an opponent needs just
    // one for a flush.
    if (allSuits.empty() || allSuits.front().size() <= 4) {
        probability *= 0.7f;
        return;
    }
    // The player has a flush, but one that higher cards of the suit can beat. If the best own card
    // of the suit is below rank 11, the chance becomes 0.7, whatever it was before.
    const int32_t highest = highestRankOfColorBatch(allSuits, holeCards);
    if (highest >= 0 && highest < 11)
        probability = 0.7f;
}

bool PokerBot::hasTopPair(const StatePtr&, int64_t, const CardSet& holeCards, const CardSet& board,
                          const CardSet& all) {
    // Find the rank that most cards have. If there are several, take the highest.
    int top = 0;
    int64_t most = 0;
    for (const auto& card : all) {
        const int rank = rankOf(card);
        const int64_t count = std::ranges::count(all, rank, rankOf);
        // The count goes before the rank: with three cards of rank 5 and two of rank 13, the top
        // is 5.
        if (count > most || (count == most && rank > top)) {
            most = count;
            top = rank;
        }
    }
    // A pair of nines in the hand fails on a board of 13, 5 and 2, because 13 is higher. A pair
    // that lies only on the board fails too.
    return most >= 2 && std::ranges::find(holeCards, top, rankOf) != holeCards.end() &&
           getNumberOfCardsAboveRank(board, top) == 0;
}

int32_t PokerBot::highestRankOfColorBatch(const CardGroups& groups, const CardSet& cards) {
    int32_t highest = -1;
    if (groups.empty() || groups.front().empty())
        return highest;
    const int suit = VadCardClass::getSuitFromId(groups.front().front()->id);
    for (const auto& card : cards) {
        if (VadCardClass::getSuitFromId(card->id) == suit)
            highest = std::max(highest, rankOf(card));
    }
    return highest;
}

int PokerBot::getNumberOfCardsAboveRank(const CardSet& cards, int rank) {
    return static_cast<int>(std::ranges::count_if(cards, [rank](const auto& card) { return rankOf(card) > rank; }));
}

float PokerBot::getHandStrengthToShow(const StatePtr& state, int64_t handId) {
    // Chances below 0.65 are shown 0.25 lower, so 0.5 becomes 0.25 and 0.35 stops at the minimum
    // of 0.1. The meter therefore jumps at the threshold, from about 0.4 to 0.65.
    const double probability = getWinningProbability(state, handId);
    return static_cast<float>(std::max(probability < 0.65 ? probability - 0.25 : probability, 0.1));
}

HandPtr PokerBot::getScoreHandForHandID(const StatePtr& state, int64_t handId) {
    if (!state || !state->getHandById(handId))
        return nullptr;
    return ScoreCalculator::getScoreForCardList(
        joined(cardsOf(*state, handId), cardsOf(*state, VADHandClass::boardId)));
}
