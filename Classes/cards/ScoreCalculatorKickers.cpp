#include "Classes/cards/ScoreCalculator.h"
#include "Classes/cards/VADGameStateClass.h"

namespace {

using CardSet = VADHandClass::CardSet;
using StatusText = VADHandClass::StatusText;

// Returns how many cards at the start of the two hands have the same ranks.
size_t equalRanks(const CardSet& a, const CardSet& b) {
    const auto rank = [](const auto& card) { return VadCardClass::getRankFromId(card->id); };
    return static_cast<size_t>(std::ranges::mismatch(a, b, {}, rank, rank).in1 - a.begin());
}

// Returns how many of the five cards form the category itself, such as 2 for a pair. The others are kickers. Returns 0
// for categories whose kickers are never shown.
size_t madeCards(StatusText status) {
    switch (status) {
    case StatusText::ThreeOfAKind:
        return 3;
    case StatusText::TwoPairs:
        return 4;
    case StatusText::Pair:
        return 2;
    default:
        return 0;
    }
}

} // namespace

std::vector<int16_t> ScoreCalculator::getKickerCards(const VADGameStateClass& state, int64_t id) {
    const auto own = state.getscoreHand(id);
    const size_t made = own ? madeCards(own->statusText) : 0;
    if (made == 0 || own->getCardList(0).size() != 5)
        return {};
    const CardSet& cards = own->cardSets[0];

    // Find the hand that shares the most ranks with this one from the start on. It doesn't matter which of them won.
    size_t depth = 0;
    for (const auto& other : state.scoreHands) {
        if (other->id != id && other->getCardList(0).size() == 5)
            depth = std::max(depth, equalRanks(cards, other->cardSets[0]));
    }
    if (depth < made || depth >= 5)
        return {};

    const auto board = state.getHandById(VADHandClass::boardId);
    if (board && board->getIndexOfCard(cards[depth]->id) != -1)
        return {};
    return {cards[depth]->id};
}

std::vector<std::vector<int16_t>> calculateKickers(const CardSet& holeCards, const CardSet& boardCards) {
    constexpr int64_t firstPlayer = 500;
    const auto players = static_cast<int64_t>(holeCards.size() / 2);
    VADGameStateClass state(5, 100, 10000, 25000, 20);
    state.addHand(VADHandClass::boardId, false)->cardSets[0] = boardCards;

    for (int64_t i = 0; i < players; ++i) {
        CardSet all(holeCards.begin() + 2 * i, holeCards.begin() + 2 * i + 2);
        all.insert(all.end(), boardCards.begin(), boardCards.end());
        const auto result = ScoreCalculator::getScoreForCardList(all);
        result->id = firstPlayer + i;
        state.scoreHands.push_back(result);
    }

    std::vector<std::vector<int16_t>> kickers;
    for (int64_t i = 0; i < players; ++i)
        kickers.push_back(ScoreCalculator::getKickerCards(state, firstPlayer + i));
    return kickers;
}
