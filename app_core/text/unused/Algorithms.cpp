/*
 * Searches lists of cards by value or by rank, working on card numbers modulo 13. The sums count
 * picture cards as 10 through rank10(), while pairs compare the real rank. Results are appended to
 * the caller's list, which findPairs() also reads to see which ranks are done.
 */
#include "app_core/text/unused/Algorithms.h"

namespace {

constexpr int ranks = 13;

void subset_sum_recursive(std::span<const int> rest, int target, const Algorithms::Cards& partial,
                          std::vector<Algorithms::Cards>& results) {
    const int sum = Algorithms::sumOfNumbers(partial);
    if (sum == target)
        results.push_back(partial);
    // Every card is worth at least 1, so a sum that is too high can't come down again.
    if (sum > target)
        return;
    for (size_t i = 0; i < rest.size(); ++i) {
        Algorithms::Cards longer = partial;
        longer.push_back(rest[i]);
        // Passing on only the later cards uses each card once and keeps the list's order. Cards 5,
        // 18 and 13 are worth 5, 5 and 10, so target 10 gives {5, 18} and {13}.
        subset_sum_recursive(rest.subspan(i + 1), target, longer, results);
    }
}

} // namespace

int rank10(int cardId) {
    const int rank = cardId % ranks;
    // Kings have remainder 0 and so also get 10.
    return rank >= 1 && rank <= 9 ? rank : 10;
}

int rank13(int cardId) {
    const int rank = cardId % ranks;
    return rank == 0 ? ranks : rank;
}

int Algorithms::sumOfNumbers(const Cards& cards) {
    return std::transform_reduce(cards.begin(), cards.end(), 0, std::plus(), rank10);
}

void Algorithms::subset_sum(const Cards& cards, int target, std::vector<Cards>& results) {
    subset_sum_recursive(cards, target, {}, results);
}

void Algorithms::findPairs(const Cards& cards, std::vector<Cards>& results) {
    for (size_t i = 0; i < cards.size(); ++i) {
        const auto isOfSameRank = [&](int card) { return card % ranks == cards[i] % ranks; };
        // Groups already in `results` before the call count too, and none of them may be empty
        // because of front().
        if (std::ranges::any_of(results, [&](const Cards& group) { return isOfSameRank(group.front()); }))
            continue;
        Cards group;
        std::copy_if(cards.begin() + static_cast<std::ptrdiff_t>(i), cards.end(), std::back_inserter(group),
                     isOfSameRank);
        if (group.size() >= 2)
            results.push_back(std::move(group));
    }
}
