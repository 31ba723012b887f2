#include "Classes/rewards/PendingChips.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/files/Files.h"
#include "engine/testing/Testing.h"

#include <gtest/gtest.h>

// Pending chips are added to the balance and cleared in a single write. With two, they would be lost if the app were
// killed in between.
TEST(PendingChips, ArePaidAndClearedAtomically) {
    engine::testing::startTest();
    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    wallet.setUserBalance(ECurrency::COIN, 100, ECurrencySource::UNKOWN);
    const auto writes = [] {
        return std::ranges::count(engine::files::readText(engine::files::writablePath() + "store.json"), '\n');
    };
    const std::function<void()> ways[] = {
        [] { EXPECT_TRUE(PendingChips::pay(700, ECurrencySource::SPIN_WHEEL)); },
        [&] { wallet.addAllPendingCurrenciesToUserBalance(); },
    };
    for (const auto& pay : ways) {
        PendingChips::add(700);
        const int64_t chips = wallet.getUserBalance(ECurrency::COIN);
        const auto before = writes();
        pay();
        EXPECT_EQ(writes(), before + 1);
        EXPECT_EQ(wallet.getUserBalance(ECurrency::COIN), chips + 700);
        EXPECT_EQ(wallet.getPendingCurrency(ECurrency::COIN), 0);
    }
}
