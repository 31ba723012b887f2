/*
 * Checks how prizes are read from JSON, written back, shown as text and merged. The tests use
 * lists that mix currencies, collectables and invalid entries, because each type has its own way
 * of being identified and displayed.
 */
#include "app_core/wallet/GenericPrize.h"

#include <gtest/gtest.h>

using EType = GenericPrize::EType;

namespace {

// The document is gone when the prizes are used, so they must not refer to its memory.
GenericPrize::Prizes read(const char* text) {
    rapidjson::Document document;
    document.Parse(text);
    return GenericPrize::createVectorFromJsonObject(document);
}

} // namespace

TEST(GenericPrize, ReadsPrizesAndDefaultsForInvalidValues) {
    const auto prizes = read(R"([
        {"type": "Currency", "prizeID": 2, "amount": 5000000000},
        {"type": 3, "prizeID": 1, "amount": 1.5},
        {"type": "TreasureBox", "prizeIDString": 5},
        {"type": 1, "prizeIDString": "hat", "amount": 1}])");
    // Bad values don't remove a prize from the list. An amount of 1.5 is no integer and becomes 0,
    // and an unknown type name becomes NONE. The first amount needs more than 32 bits.
    ASSERT_EQ(prizes.size(), 4);
    EXPECT_EQ(prizes[0]->amount, 5'000'000'000);
    EXPECT_EQ(prizes[1]->type, EType::TREASURE_BOX);
    EXPECT_EQ(prizes[1]->amount, 0);
    EXPECT_EQ(prizes[2]->type, EType::NONE);
    EXPECT_EQ(GenericPrize::getDisplayStringFromVector(prizes), "5,000,000,000 GEMS, Unknown,  None, 1 Collectable");
    EXPECT_TRUE(read("{}").empty());
    // A root that is no array gives an empty list, but an element that is no object throws.
    EXPECT_THROW(read("[5]"), std::logic_error);

    // Each prize must survive writing and reading, including those that got default values.
    for (const auto& prize : prizes) {
        rapidjson::Document document(rapidjson::kObjectType);
        prize->getJsonObject(document, document.GetAllocator());
        const GenericPrize copy = GenericPrize::createFromJsonObject(document);
        EXPECT_EQ(std::tie(copy.type, copy.prizeID, copy.prizeIDString, copy.amount),
                  std::tie(prize->type, prize->prizeID, prize->prizeIDString, prize->amount));
    }
}

TEST(GenericPrize, MergesEqualPrizesOnly) {
    const auto prizes = read(R"([
        {"type": 0, "prizeID": 0, "amount": 100}, {"type": 2, "prizeID": 0, "amount": 1},
        {"type": 0, "prizeID": 0, "amount": 50}, {"type": 1, "prizeIDString": "hat", "amount": 1},
        {"type": 1, "prizeIDString": "tie", "amount": 1}, {"type": 1, "prizeIDString": "hat", "amount": 1}])");
    const auto merged = GenericPrize::mergeGenericPrizes(prizes);
    std::vector<int64_t> amounts;
    for (const auto& prize : merged)
        amounts.push_back(prize->amount);
    // Prizes are equal if type and ID match, and they keep the order of their first appearance:
    // 100 + 50 coins, the prize of type 2, two hats, one tie.
    EXPECT_EQ(amounts, (std::vector<int64_t>{150, 1, 2, 1}));
    // Merging must add up copies, since the caller still uses the original list.
    EXPECT_EQ(prizes[0]->amount, 100);
    EXPECT_EQ(GenericPrize::getCurrencyPrizeFromVector(prizes, 0), 150);
    EXPECT_TRUE(GenericPrize::hasMixedRewardTypes(prizes));
    EXPECT_FALSE(GenericPrize::hasMixedRewardTypes({prizes[0]}));
    EXPECT_FALSE(GenericPrize::hasMixedRewardTypes({}));
    // The first collectable in the list counts. The currency before it is skipped, and the tie
    // comes before the hat here.
    EXPECT_EQ(GenericPrize::getCollectableIDFromVector({*prizes[0], *prizes[4], *prizes[3]}), "tie");
}
