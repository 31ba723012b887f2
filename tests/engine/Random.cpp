#include "engine/core/Core.h"
#include "engine/core/StrongRandom.h"

#include <gtest/gtest.h>

using namespace engine;

// The block of RFC 8439, 2.3.2.
TEST(Random, DrawsFromChaCha20) {
    const ChaChaState input{0x61707865, 0x3320646e, 0x79622d32, 0x6b206574, 0x03020100, 0x07060504,
                            0x0b0a0908, 0x0f0e0d0c, 0x13121110, 0x17161514, 0x1b1a1918, 0x1f1e1d1c,
                            0x00000001, 0x09000000, 0x4a000000, 0x00000000};
    const ChaChaState expected{0xe4e7f110, 0x15593bd1, 0x1fdd0f50, 0xc47120a3, 0xc7f4d1c7, 0x0368c033,
                               0x9aaa2204, 0x4e6cd4c3, 0x466482d2, 0x09aa9f07, 0x05d7c214, 0xa2028bd9,
                               0xd19c12b5, 0xb94e16de, 0xe883d0cb, 0x4e3c50a2};
    EXPECT_EQ(chaCha20(input), expected);
}

// Whoever knows when a table was opened could deal its cards himself.
TEST(Random, NoSeedDecidesWhatComes) {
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
