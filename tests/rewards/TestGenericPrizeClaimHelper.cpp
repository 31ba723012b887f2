/*
 * Checks how GenericPrizeClaimHelper takes costs from the wallet and pays prizes into it. Two
 * tests start from a fixture with 100 coins and 20 gems and compare balances, errors and signals.
 * The third lets an earlier run die in the middle of a claim and then repeats the claim on the
 * stored data.
 */
#include "app_core/account/UserDetailManager.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/events/SignalManager.h"
#include "app_core/wallet/GenericPrizeClaimHelper.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/testing/Testing.h"
#include "tests/EarlierRun.h"

#include <gtest/gtest.h>

namespace {

using enum GenericPrize::EType;

constexpr int64_t me = 42;

std::shared_ptr<GenericPrize> prize(GenericPrize::EType type, int32_t id, int64_t amount) {
    return std::make_shared<GenericPrize>(type, id, amount);
}

class PrizeClaims : public testing::Test {
protected:
    PrizeClaims() {
        engine::testing::startTest();
        UserDetailManager::initSharedInstance(nullptr);
        UserDetailManager::inst()->setUserIdInPreferences(me);
        set(ECurrency::COIN, 100);
        set(ECurrency::GEMS, 20);
    }
    static void set(ECurrency currency, int64_t balance) {
        UserCurrencyManager::getInstance().setUserBalance(currency, balance, ECurrencySource::INIT_USER_BALANCE);
    }
    // Returns coins first and gems second, the order of the expected pairs.
    static std::pair<int64_t, int64_t> wallet() {
        const UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
        return {wallet.getUserBalance(ECurrency::COIN), wallet.getUserBalance(ECurrency::GEMS)};
    }
};

} // namespace

TEST_F(PrizeClaims, CostsAreDeductedCompletelyOrNotAtAll) {
    // A shortfall of 0 stands for a successful payment. The error then names COIN, even in the
    // last row, where the cost is in another currency.
    struct Case {
        GenericPrize::Prizes costs;
        ECurrency missing;
        int64_t shortfall;
        std::pair<int64_t, int64_t> left;
    };
    // Costs in one currency are summed before they are compared: 60 + 60 is 20 more than the 100
    // coins, though each part alone could be paid. With 50 coins and 500 gems, 480 gems are
    // missing, so the affordable coins stay untouched, too.
    const Case cases[] = {
        {{prize(CURRENCY, 0, 100)}, ECurrency::COIN, 0, {0, 20}},
        {{prize(CURRENCY, 0, 101)}, ECurrency::COIN, 1, {100, 20}},
        {{prize(CURRENCY, 0, 60), prize(CURRENCY, 0, 60)}, ECurrency::COIN, 20, {100, 20}},
        {{prize(CURRENCY, 0, 60), prize(CURRENCY, 2, 5), prize(CURRENCY, 0, 40)}, ECurrency::COIN, 0, {0, 15}},
        {{prize(CURRENCY, 0, 50), prize(CURRENCY, 2, 500)}, ECurrency::GEMS, 480, {100, 20}},
        // Collectables can't be used to pay, so they are ignored.
        {{nullptr, prize(COLLECTABLE_V2, 2001, 7), prize(CURRENCY, 0, 10)}, ECurrency::COIN, 0, {90, 20}},
        // The player never had this currency.
        {{prize(CURRENCY, 5, 3)}, ECurrency::BATTLE_PASS_POINTS, 3, {100, 20}},
        {{prize(CURRENCY, 5, 0)}, ECurrency::COIN, 0, {100, 20}},
    };
    // Both balances are refilled for each row, since a successful row spends them.
    for (const Case& c : cases) {
        set(ECurrency::COIN, 100);
        set(ECurrency::GEMS, 20);
        const InsufficientBalanceError error = GenericPrizeClaimHelper::deductCostMultiple(c.costs);
        // The row number comes from the address, so c must be a reference into the array and not a
        // copy.
        const auto number = &c - cases;
        EXPECT_EQ(error.type == EInsufficientBalanceErrorType::NONE, c.shortfall == 0) << number;
        EXPECT_EQ(error.currency, c.missing) << number;
        EXPECT_EQ(error.amount, c.shortfall) << number;
        EXPECT_EQ(wallet(), c.left) << number;
    }
}

TEST_F(PrizeClaims, EachPrizeIsPaidOnce) {
    std::vector<ECurrencySource> heard;
    // Connected after the fixture has filled the wallet, so those changes aren't heard.
    const ScopedConnection changes = SignalManager::currencyBalanceChangedSignal.connect(
        [&](ECurrency, int64_t, int64_t, int, int, ECurrencySource source, int64_t) { heard.push_back(source); });
    GenericPrizeClaimHelper::claimPrizeMultiple({prize(CURRENCY, 0, 50), nullptr, prize(CURRENCY, 2, 1),
                                                 prize(COLLECTABLE_V2, 1001, 5), prize(TREASURE_BOX, 1, 1)},
                                                ECurrencySource::DAILY_BONUS);
    EXPECT_EQ(wallet(), (std::pair<int64_t, int64_t>{150, 21}));
    // One signal each for the coins and the gems; the other entries change no balance.
    EXPECT_EQ(heard, std::vector(2, ECurrencySource::DAILY_BONUS));
    const auto trophy = UserCollectableManagerV2::getInstance().getUserCollectableById(me, 1001);
    ASSERT_TRUE(trophy);
    EXPECT_EQ(trophy->count, 1) << "the player must get one, whatever the amount";
}

TEST(PrizesOfAKilledApp, ArePaidExactlyOnce) {
    engine::testing::startTest();
    const auto claim = [] {
        return GenericPrizeClaimHelper::claimOnce(
            GenericPrizeClaimHelper::flag("REWARD_TAKEN"),
            {prize(CURRENCY, 0, 50), nullptr, prize(NONE, 0, 7), prize(CURRENCY, 2, 1), prize(TREASURE_BOX, 1, 1)},
            ECurrencySource::DAILY_BONUS);
    };
    const auto chips = [] { return UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN); };
    const auto boxIsOpened = [](const std::function<void()>& then) {
        // The function is captured by value because the opener is called after boxIsOpened has
        // returned.
        GenericPrizeClaimHelper::setBoxOpener([then](int32_t, ECurrencySource source, const ClaimDetails::OfBox&) {
            GenericPrizeClaimHelper::claimPrize(GenericPrize::of(ECurrency::COIN, 200), source);
            then();
        });
    };
    inEarlierRun([&] {
        UserCurrencyManager::getInstance().setUserBalance(ECurrency::COIN, 100, ECurrencySource::INIT_USER_BALANCE);
        // The app dies after the box has paid its 200 coins but before claimOnce returns.
        boxIsOpened([] { _exit(0); });
        claim();
        ADD_FAILURE() << "the app must have been killed";
    });
    // Neither the 50 nor the 200 coins may remain, or the repeated claim would pay them twice.
    EXPECT_EQ(chips(), 100);

    boxIsOpened([] {});
    const auto paid = claim();
    ASSERT_TRUE(paid);
    // The null and NONE entries are left out of the paid list.
    EXPECT_EQ(GenericPrize::getDisplayStringFromVector(*paid), "50 COIN, 1 GEMS, Unknown");
    // 100 at the start, 50 from the list and 200 from the box.
    EXPECT_EQ(chips(), 350);
    EXPECT_FALSE(claim());
    EXPECT_EQ(chips(), 350);
}
