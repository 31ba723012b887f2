/*
 * Turns up to three cards into a single number that ranks them against any other hand, and derives
 * the category from that number alone. This works because the bases are so far apart that the rank
 * digits of one category never reach the next base. Where the variation has jokers, they are first
 * replaced by ordinary cards, so the scoring itself knows nothing of them. No state is kept
 * between calls.
 */
#include "Classes/cards/TeenPattiScoreCalculator.h"

#include "Classes/cards/AK47GameState.h"
#include "Classes/cards/CardGroups.h"
#include "Classes/cards/TPTJokerGameState.h"

#include <iostream>

namespace {

using CardSet = VADHandClass::CardSet;
using StatusText = VADHandClass::StatusText;

// A category of three-card hands, with its lowest score.
struct Band {
    int64_t base;
    StatusText status;
};
constexpr int64_t trioBase = 0x10000000;
constexpr int64_t pureSequenceBase = 0x1000000;
constexpr int64_t runBase = 0x100000;
constexpr int64_t sameColorBase = 0x10000;
constexpr int64_t pairBase = 0x2000;
// All categories, sorted from best to worst.
constexpr Band bands[] = {
    {trioBase, StatusText::TPT_TheeOfAKind}, {pureSequenceBase, StatusText::TPT_StraightFlush},
    {runBase, StatusText::TPT_NormalRun},    {sameColorBase, StatusText::TPT_Flush},
    {pairBase, StatusText::TPT_Pair},
};

StatusText statusOf(int64_t score) {
    // The first base that the score reaches is the right one only because the bands are sorted
    // from best to worst. 0x20D5 fails the four higher bases and is a pair, while 0xED9 reaches
    // none and is a high card.
    const auto* band = std::ranges::find_if(bands, [score](const Band& b) { return score >= b.base; });
    return band == std::end(bands) ? StatusText::TPT_HighCard : band->status;
}

// Scores up to three cards by their ids, in any order. Missing cards have the rank 0.
int64_t scoreOf(std::span<const int> ids) {
    // There is room for three ranks, so callers must not pass more ids.
    std::array<int64_t, 3> ranks{};
    std::ranges::transform(ids, ranks.begin(), VadCardClass::getRankFromId);
    std::ranges::sort(ranks, std::ranges::greater());
    const auto [high, middle, low] = ranks;
    // King, nine and four give 0xD94. Comparing two such numbers compares the highest cards first,
    // then the middle ones, then the lowest.
    const int64_t digits = high * 0x100 + middle * 0x10 + low;

    if (ids.size() == 3) {
        if (high == low)
            return trioBase + high;
        // The ace sorts as 14, so A-2-3 arrives as 14, 3, 2 and needs its own test. Its digits
        // 0xE23 lie between those of K-Q-J, 0xDCB, and A-K-Q, 0xEDC.
        const bool lowAce = high == 14 && middle == 3 && low == 2;
        const bool isRun = lowAce || (high == middle + 1 && high == low + 2);
        const int64_t runDigits = lowAce ? 0xe23 : digits;
        const int suit = VadCardClass::getSuitFromId(ids[0]);
        if (suit == VadCardClass::getSuitFromId(ids[1]) && suit == VadCardClass::getSuitFromId(ids[2]))
            return isRun ? pureSequenceBase + runDigits : sameColorBase + digits;
        if (isRun)
            return runBase + runDigits;
    }
    // The pair's rank must come before the other card, whichever is higher. K-K-5 gives 0x20D5
    // here, and A-5-5 gives 0x205E below.
    if (ids.size() >= 2 && high == middle)
        return pairBase + high * 0x10 + low;
    // Without the size check, a single card would count as a pair, since both missing cards have
    // the rank 0.
    if (ids.size() == 3 && middle == low)
        return pairBase + low * 0x10 + high;
    return digits;
}

CardSet cardsOf(std::initializer_list<int> ids) {
    CardSet cards;
    for (const int id : ids)
        cards.push_back(std::make_shared<VadCardClass>(id));
    return cards;
}

// Returns the card of the same rank in the next suit. After the last suit comes the first.
int nextSuit(int cardId) {
    // Ids of the same rank are 13 apart: 1 leads to 14, and 40 leads back to 1.
    return (cardId + 12) % 52 + 1;
}

// Returns the two cards and a third one, chosen so that they make the best possible hand.
CardSet withBestCard(int first, int second) {
    // Two equal ranks always become a trio, the best category, so no search is needed. For the
    // cards 1 and 14, the loop skips 14 and takes 27.
    if (VadCardClass::getRankFromId(first) == VadCardClass::getRankFromId(second)) {
        int third = nextSuit(first);
        while (third == first || third == second)
            third = nextSuit(third);
        return cardsOf({first, second, third});
    }
    int best = 0;
    int64_t bestScore = -1;
    // Trying every card covers all categories without special cases. An ace and a king of
    // different suits get a queen, since the run 0x100EDC beats any pair. Among equal scores, the
    // lowest id wins.
    for (int id = 1; id <= 52; ++id) {
        if (id == first || id == second)
            continue;
        const int64_t score = scoreOf(std::array{first, second, id});
        if (score > bestScore) {
            best = id;
            bestScore = score;
        }
    }
    return cardsOf({first, second, best});
}

} // namespace

std::shared_ptr<VADHandClass>
TeenPattiScoreCalculator::getScoreForCardList(const CardSet& cards, const std::shared_ptr<TeenPattiGameState>& state) {
    const bool hasJokers = state && (state->gameVariation == EGameVariation::TPT_JOKER ||
                                     state->gameVariation == EGameVariation::TPT_AK47);
    if (cards.size() != 3 || !hasJokers)
        return getScoreForCardListBasic(cards);

    std::vector<int> real;
    for (const auto& card : cards) {
        // The listed ids can also be ordinary cards, as in the second part of test(). Such a card
        // loses its own rank and suit.
        if (std::ranges::find(state->jokerCardIds, card->id) == state->jokerCardIds.end())
            real.push_back(card->id);
    }
    switch (real.size()) {
    case 0:
        // Three jokers become three aces, which score 0x1000000E, the highest possible score.
        return getScoreForCardListBasic(cardsOf({1, 14, 27}));
    case 1:
        // Even the lowest trio beats every other category, so two jokers always copy the rank of
        // the real card.
        return getScoreForCardListBasic(cardsOf({real[0], nextSuit(real[0]), nextSuit(nextSuit(real[0]))}));
    case 2:
        return getScoreForCardListBasic(withBestCard(real[0], real[1]));
    default:
        return getScoreForCardListBasic(cards);
    }
}

std::shared_ptr<VADHandClass> TeenPattiScoreCalculator::getScoreForCardListBasic(const CardSet& cards) {
    const CardSet sorted = sortedByRank(cards);
    std::array<int, 3> ids{};
    // Only the first three cards after sorting are scored, though all are added to the result. An
    // empty list scores 0 and counts as a high card.
    const size_t count = std::min(sorted.size(), ids.size());
    std::transform(sorted.begin(), sorted.begin() + static_cast<std::ptrdiff_t>(count), ids.begin(),
                   [](const auto& card) { return card->id; });

    auto hand = std::make_shared<VADHandClass>();
    hand->scores[0] = scoreOf(std::span(ids).first(count));
    hand->statusText = statusOf(hand->scores[0]);
    for (const auto& card : sorted)
        hand->addCard(card->id, 0);
    return hand;
}

StatusText TeenPattiScoreCalculator::getCategory(std::span<const int, 3> cardIds) {
    return statusOf(scoreOf(cardIds));
}

std::vector<CardSet> TeenPattiScoreCalculator::batchWithColor(const CardSet& cards) {
    return groupsBySuit(cards);
}

std::vector<CardSet> TeenPattiScoreCalculator::batchWithRank(const CardSet& cards) {
    return groupsByRank(cards);
}

CardSet TeenPattiScoreCalculator::getStraight(const CardSet& cards) {
    return threeCardRun(cards);
}

// Nothing is checked here. Each label names the expected category, to be compared with the printed
// score by eye.
void TeenPattiScoreCalculator::test() {
    struct ScoredList {
        const char* label;
        const char* cards;
    };
    const auto report = [](std::initializer_list<ScoredList> lists, const std::shared_ptr<TeenPattiGameState>& state) {
        for (const ScoredList& list : lists)
            std::cout << list.label << getScoreForCardList(cardsFromText(list.cards), state)->getScore(0) << '\n';
    };

    const auto joker = std::make_shared<TPTJokerGameState>(5, 0, 0, 0, 0, 0, 0, 0);
    // The ids 7000 to 7009 lie outside 1 to 52, so these jokers can't be confused with ordinary
    // cards.
    joker->jokerCardIds.resize(10);
    std::iota(joker->jokerCardIds.begin(), joker->jokerCardIds.end(), int16_t{7000});
    report({{"score for trio =", "Ac Ad 7000"},
            {"score for trio =", "Ac Ah 7009"},
            {"score for trio =", "Ac As 7006"},
            {"score for trio =", "Ac 7006 As"},
            {"score for trio =", "7006 As Ac"},
            {"score for trio =", "7006 As Ah"},
            {"score for trio =", "7006 Kh Kd"},
            {"score for sequence =", "7006 As Kd"}},
           joker);

    const auto ak47 = std::make_shared<AK47GameState>(5, 0, 0, 0, 0, 0, 0, 0);
    // Each group of four ids is one rank in all suits: aces, kings, fours and sevens.
    ak47->jokerCardIds = {1, 14, 27, 40, 13, 26, 39, 52, 4, 17, 30, 43, 7, 20, 33, 46};
    report({{"score for trio =", "Ac Ad 4c"},
            {"score for trio =", "Ac Ah 7c"},
            {"score for trio =", "Ac As 7d"},
            {"score for trio =", "Ac Kd As"},
            {"score for trio =", "4c Kh Kd"},
            {"score for trio =", "4s As Ah"},
            {"score for trio =", "5c Kh Kd"},
            {"score for trio =", "Tc As Kd"},
            {"score for pure sequence =", "Tc Jc Kd"}},
           ak47);

    report({{"score for high card =", "2c Ad Qd"},
            {"score for nomral run =", "2c Ad 3h"},
            {"score for trio =", "2c 2d 2s"},
            {"score for pure sequence =", "Ac 2c 3c"},
            {"score for nomral run =", "Ac 2d 3d"},
            {"score for same-color =", "Ac 3c 5c"},
            {"score for pair =", "Ac Ad 4d"},
            {"score for high card =", "Ac 9d Qd"}},
           nullptr);
}
