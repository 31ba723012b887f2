/*
 * Checks a helper that compares named limits with the player's balances and the app's version,
 * testing each limit at the last value that passes and the first that fails.
 */
#include "app_core/content/UserEligibilityCheckHelper.h"
#include "app_core/text/Utils.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/device/Device.h"
#include "engine/testing/Testing.h"

#include <gtest/gtest.h>

TEST(UserEligibility, ChecksEachMinimumAndMaximum) {
    engine::testing::startTest();
    const UserEligibilityCheckHelper& helper = UserEligibilityCheckHelper::getInstance();
    // The balances of a new player are -1.
    EXPECT_TRUE(helper.doAllCriteriaMatch({}));
    // Limits equal to the balance of -1 are met, but a minimum of 0 isn't.
    EXPECT_TRUE(helper.doAllCriteriaMatch({{"maxXP", -1}, {"minCoins", -1}}));
    EXPECT_FALSE(helper.doAllCriteriaMatch({{"minXP", 0}}));

    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    wallet.setUserBalance(ECurrency::XP, 100, ECurrencySource::INIT_USER_BALANCE);
    wallet.setUserBalance(ECurrency::COIN, 5000, ECurrencySource::INIT_USER_BALANCE);
    const int version = Utils::appVersionToInt(engine::appVersion());
    // A balance may equal its minimum and its maximum. The version may equal the minimum but must
    // be below the maximum.
    const std::tuple<const char*, int64_t, int64_t> cases[] = {
        // The name of a limit, the last value with which the player meets it, and the first with which they don't.
        {"minXP", 100, 101},
        {"maxXP", 100, 99},
        {"minCoins", 5000, 5001},
        {"maxCoins", 5000, 4999},
        {"minAppVersion", version, version + 1},
        {"maxAppVersion", version + 1, version},
    };
    for (const auto& [name, in, out] : cases) {
        EXPECT_TRUE(helper.doAllCriteriaMatch({{name, in}})) << name;
        EXPECT_FALSE(helper.doAllCriteriaMatch({{name, out}})) << name;
        // An unknown name must not turn a failed check into a success.
        EXPECT_FALSE(helper.doAllCriteriaMatch({{name, out}, {"unknown", 7}})) << name;
    }
}
