/*
 * Checks card ranks, subset sums and groups of equal rank, with cards numbered so that 14 has the
 * rank of 1 again.
 */
#include "app_core/text/unused/Algorithms.h"

#include <gtest/gtest.h>

using Cards = Algorithms::Cards;

TEST(Algorithms, ReturnsTheRankOfACard) {
    const std::pair<int, std::pair<int, int>> ranks[] = {
        {1, {1, 1}}, {9, {9, 9}}, {10, {10, 10}}, {13, {10, 13}}, {14, {1, 1}}, {26, {10, 13}},
    };
    for (const auto& [card, expected] : ranks)
        EXPECT_EQ(std::pair(rank10(card), rank13(card)), expected) << card;
}

TEST(Algorithms, FindsSumsAndPairs) {
    std::vector<Cards> results;
    Algorithms::subset_sum({1, 10, 11}, 11, results);
    EXPECT_EQ(results, (std::vector<Cards>{{1, 10}, {1, 11}}));
    results.clear();
    Algorithms::subset_sum({1, 10, 11}, 0, results);
    EXPECT_EQ(results, std::vector<Cards>{{}});

    // 1, 14 and 27 share rank 1, and 2 and 15 share rank 2, while 3 has no partner and is left
    // out.
    results.clear();
    Algorithms::findPairs({1, 14, 2, 27, 15, 3}, results);
    EXPECT_EQ(results, (std::vector<Cards>{{1, 14, 27}, {2, 15}}));
}
