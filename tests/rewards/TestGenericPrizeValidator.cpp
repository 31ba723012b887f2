/*
 * Checks that a validator accepts just what was added to it, first for single prizes and then for
 * a whole list.
 */
#include "app_core/wallet/GenericPrizeValidator.h"

#include <gtest/gtest.h>

TEST(GenericPrizeValidator, KeepsOnlyAllowedPrizes) {
    GenericPrizeValidator validator;
    validator.addValidCurrency(ECurrency::COIN);
    validator.addValidTreasureBoxes(2);
    // Both ends belong to the range: 4000 is accepted, 4001 isn't.
    validator.addValidCollectableV2Range(2001, 4000);
    using enum GenericPrize::EType;
    const std::tuple<GenericPrize::EType, int, bool> cases[] = {
        {CURRENCY, 0, true},           {CURRENCY, 2, false},         {TREASURE_BOX, 2, true},
        {TREASURE_BOX, 0, false},      {COLLECTABLE_V2, 2001, true}, {COLLECTABLE_V2, 4000, true},
        {COLLECTABLE_V2, 4001, false}, {COLLECTABLE, 2001, false},   {NONE, 0, false},
    };
    // The null isn't counted in allowed, so the filter must drop it to reach the four valid
    // prizes.
    GenericPrize::Prizes all{nullptr};
    size_t allowed = 0;
    for (const auto& [type, id, valid] : cases) {
        all.push_back(std::make_shared<GenericPrize>(type, id, 5));
        EXPECT_EQ(validator.isRewardValid(all.back()), valid) << static_cast<int>(type) << " " << id;
        allowed += valid;
    }
    EXPECT_EQ(validator.getValidRewards(all).size(), allowed);
    // Without rules, nothing passes.
    EXPECT_TRUE(GenericPrizeValidator().getValidRewards(all).empty());
}
