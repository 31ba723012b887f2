#include "engine/core/Core.h"

#include <gtest/gtest.h>

using namespace engine;

// The same seed must not lead to the same numbers. Otherwise, players who know when a table was opened could predict
// its cards.
TEST(Random, ASeedDoesNotMakeNumbersPredictable) {
    setRandom(nullptr);
    std::set<std::vector<int32_t>> sequences;
    for (int i = 0; i < 50; ++i) {
        seedRandom(7);
        std::vector<int32_t> draws(20);
        std::ranges::generate(draws, random31);
        EXPECT_GE(std::ranges::min(draws), 0);
        sequences.insert(draws);
    }
    std::thread([&] {
        seedRandom(7);
        std::vector<int32_t> draws(20);
        std::ranges::generate(draws, random31);
        sequences.insert(draws);
    }).join();
    EXPECT_EQ(sequences.size(), 51U);
}
