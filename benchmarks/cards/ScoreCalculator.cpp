/*
 * Measures two ways to score seven cards, from packed card numbers and from card objects, and
 * checks them against known poker figures. The first two benchmarks score hands dealt from the
 * game's own deck, and their figures are hands per second. The last one goes through all hands of
 * a 52-card deck and fails if a category or the number of different scores is off. It uses the
 * fast packed score to group the hands, and the slower scoring of card objects once for each
 * group.
 */
#include "Classes/cards/ScoreCalculator.h"

#include <benchmark/benchmark.h>

namespace {

using CardSet = VADHandClass::CardSet;
using StatusText = VADHandClass::StatusText;

// Deals seven hands of seven cards, 49 cards in all, from a deck before it is filled again, so a
// deck never runs out. The last deck may yield too many hands: for 65,536 hands, 9,363 decks give
// 65,541, and resize() drops the last five.
std::vector<CardSet> dealSevenCardHands(size_t count) {
    std::vector<CardSet> hands;
    VADHandClass deck;
    while (hands.size() < count) {
        deck.initializeHandWithFullDeck(true, 0);
        for (int i = 0; i < 7; ++i) {
            // The reference is valid only until the next emplace_back(), which may move the hands,
            // so it is used just within this round.
            CardSet& hand = hands.emplace_back();
            for (int card = 0; card < 7; ++card)
                hand.push_back(deck.removeTopCard(0));
        }
    }
    hands.resize(count);
    return hands;
}

} // namespace

static void PackedScores(benchmark::State& state) {
    std::vector<std::array<int16_t, 7>> hands;
    // Takes the numbers out of the card objects before the loop, so that only the scoring is
    // measured. The array has exactly seven places, which matches the size of the hands dealt
    // above.
    for (const CardSet& cards : dealSevenCardHands(1 << 16))
        std::ranges::transform(cards, hands.emplace_back().begin(), [](const auto& card) { return card->id; });
    for (auto _ : state) {
        // The sum makes each score count, so the compiler can't leave out calls. Only the sum has
        // to be kept, which costs less than keeping each score.
        int64_t sum = 0;
        for (const auto& hand : hands)
            sum += ScoreCalculator::getPackedScore(hand);
        benchmark::DoNotOptimize(sum);
    }
    state.SetItemsProcessed(state.iterations() * static_cast<int64_t>(hands.size()));
}
BENCHMARK(PackedScores);

static void ScoreHands(benchmark::State& state) {
    // Use so few hands that their cards stay in the cache, as they do at a table.
    const std::vector<CardSet> hands = dealSevenCardHands(1 << 12);
    for (auto _ : state) {
        for (const CardSet& hand : hands)
            benchmark::DoNotOptimize(ScoreCalculator::getScoreForCardList(hand));
    }
    state.SetItemsProcessed(state.iterations() * static_cast<int64_t>(hands.size()));
}
BENCHMARK(ScoreHands);

// Scores every seven-card hand once. Compares the frequencies of the categories, and the number of different scores,
// with the published figures. Royal flushes count as straight flushes here.
static void AllSevenCardHands(benchmark::State& state) {
    // The nine counts add up to 133,784,560, the number of ways to choose 7 cards from 52. The
    // first one is the sum of 4,324 royal flushes and 37,260 other straight flushes.
    constexpr std::pair<StatusText, int64_t> published[] = {
        {StatusText::RoyalFlush, 41'584},   {StatusText::fourOfAKind, 224'848}, {StatusText::FullHouse, 3'473'184},
        {StatusText::Flush, 4'047'644},     {StatusText::Straight, 6'180'020},  {StatusText::ThreeOfAKind, 6'461'620},
        {StatusText::TwoPairs, 31'433'400}, {StatusText::Pair, 58'627'800},     {StatusText::HighCard, 23'294'460},
    };
    constexpr size_t publishedValues = 4824;

    for (auto _ : state) {
        struct Hands {
            int64_t count = 0;
            CardSet first;
        };
        // Grouping by score keeps the map at a few thousand entries, although more than 133
        // million hands pass through it. Each entry needs only a count and one hand as an example.
        std::unordered_map<int64_t, Hands> handsOfScore;
        std::array<int16_t, 7> hand{1, 2, 3, 4, 5, 6, 7};
        for (bool more = true; more;) {
            Hands& same = handsOfScore[ScoreCalculator::getPackedScore(hand)];
            // Card objects are created just for the first hand with a score. Creating them for all
            // hands would take far longer than the scoring.
            if (same.count++ == 0)
                for (const int16_t id : hand)
                    same.first.push_back(std::make_shared<VadCardClass>(id));
            // Get the next hand in ascending order: raise the last card that can still rise.
            int place = 6;
            // The highest card possible at a place is 46 plus the place, so 52 at place 6 and 46
            // at place 0. For 1 2 3 4 5 51 52, places 6 and 5 are at their highest, so place 4
            // rises from 5 to 6, and the cards after it become 7 and 8. After 46 to 52, no place
            // is left and the loop ends.
            while (place >= 0 && hand[static_cast<size_t>(place)] == 46 + place)
                --place;
            more = place >= 0;
            if (!more)
                break;
            ++hand[static_cast<size_t>(place)];
            // The cards after the raised one start again at the lowest values that keep the order,
            // so no hand is skipped or visited twice.
            for (auto next = static_cast<size_t>(place) + 1; next < 7; ++next)
                hand[next] = static_cast<int16_t>(hand[next - 1] + 1);
        }

        std::map<StatusText, int64_t> found;
        // Scores the one example and adds the count of the whole group to its category. This
        // relies on hands with equal packed scores being of the same category, and a wrong
        // grouping shows up in the counts below.
        for (const auto& [score, hands] : handsOfScore)
            found[ScoreCalculator::getScoreForCardList(hands.first)->statusText] += hands.count;
        for (const auto& [status, count] : published) {
            // A category that never occurred is created here with a count of 0, and so fails the
            // comparison too.
            if (found[status] != count) {
                const std::string name = VADHandClass::statusTextIdToString(status);
                state.SkipWithError((name + ": " + std::to_string(found[status])).c_str());
                return;
            }
        }
        if (handsOfScore.size() != publishedValues) {
            state.SkipWithError(("different values: " + std::to_string(handsOfScore.size())).c_str());
            return;
        }
    }
    state.SetItemsProcessed(state.iterations() * 133'784'560);
}
// One iteration already visits all hands, so more would only repeat the same long work.
BENCHMARK(AllSevenCardHands)->Iterations(1)->Unit(benchmark::kSecond);

BENCHMARK_MAIN();
