/*
 * Checks the rules by which the wallet changes balances: first balances, limits, levels, chips at
 * a table, pending amounts and the time of reports. The fixture records each signal about a
 * changed balance, so that tests can compare the amounts, levels and source that listeners get. A
 * balance of -1 means that the currency has not been set yet, which differs from 0 in several of
 * these rules.
 */
#include "app_core/account/UserDetailManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/wallet/DbCurrencyLevel.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/store/Store.h"
#include "tests/EarlierRun.h"
#include "tests/app_core/account/AccountTest.h"

using enum ECurrency;

namespace {

struct Change {
    ECurrency currency;
    int64_t oldBalance;
    int64_t newBalance;
    int oldLevel;
    int newLevel;
    ECurrencySource source;
    int64_t extraBonus;
    bool operator==(const Change&) const = default;
};

// Lets a failed comparison print the change in readable form.
std::ostream& operator<<(std::ostream& out, const Change& change) {
    return out << ECurrency_toString(change.currency) << " " << change.oldBalance << " -> " << change.newBalance
               << ", level " << change.oldLevel << " -> " << change.newLevel << ", "
               << ECurrencySource_toString(change.source) << ", " << change.extraBonus;
}

class Wallet : public AccountTest {
protected:
    Wallet() {
        listening = SignalManager::currencyBalanceChangedSignal.connect(
            [this](ECurrency currency, int64_t oldBalance, int64_t newBalance, int oldLevel, int newLevel,
                   ECurrencySource source, int64_t extraBonus) {
                changes.push_back({currency, oldBalance, newBalance, oldLevel, newLevel, source, extraBonus});
            });
    }

    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    std::vector<Change> changes;
    // Declared after the changes so that it's destroyed before them. The listener can't write to a
    // vector that no longer exists.
    ScopedConnection listening;
};

TEST_F(Wallet, GivesNewPlayersTheirFirstBalances) {
    wallet.initUserBalanceForFirstTimeIfNeeded();
    // The old balance of -1 tells listeners that there was none before.
    EXPECT_EQ(changes.front(), (Change{COIN, -1, 30000, 0, 0, ECurrencySource::INIT_USER_BALANCE, 0}));
    const std::pair<ECurrency, int64_t> balances[] = {
        {COIN, 30000}, {GEMS, 0}, {XP, 0}, {FAMEPOINTS, 0}, {BATTLE_PASS_POINTS, 0}, {LINEAR_COLLECTABLE_POINTS1, -1},
    };
    for (const auto& [currency, balance] : balances)
        EXPECT_EQ(wallet.getUserBalance(currency), balance) << ECurrency_toString(currency);

    // Without a network, a new player gets three gems, but only once.
    wallet.initUserBalanceForFirstTimeIfNeeded_ForNoInternet();
    EXPECT_EQ(wallet.getUserBalance(GEMS), 3);

    changes.clear();
    wallet.initUserBalanceForFirstTimeIfNeeded();
    EXPECT_TRUE(changes.empty());
}

TEST_F(Wallet, GivesTheSameBalancesIfTheFirstStartIsKilled) {
    inEarlierRun([this] {
        // Ends the process at the first signal, while the other currencies may still be without a
        // balance. The next start has to arrive at the same result as an undisturbed one.
        const ScopedConnection kill =
            SignalManager::currencyBalanceChangedSignal.connect([status = 0](auto&&...) { _exit(status); });
        wallet.initUserBalanceForFirstTimeIfNeeded();
    });
    wallet.initUserBalanceForFirstTimeIfNeeded();
    EXPECT_EQ(wallet.getUserBalance(COIN), 30000);
    EXPECT_EQ(wallet.getUserBalance(GEMS), 0);
}

TEST_F(Wallet, AdoptsTheCoinsOfAnOlderVersion) {
    GameUserPreferences::Inst().setStringForKey(GameUserPreferencesKeys::KEY_USER_SILVER_AMOUNT, "12345");
    wallet.initUserBalanceForFirstTimeIfNeeded();
    EXPECT_EQ(wallet.getUserBalance(COIN), 12345);
    // The first call takes over only the old coins. Gems stay unset, and the gift for players
    // without a network doesn't apply to them. The second call then gives 4 gems.
    EXPECT_EQ(wallet.getUserBalance(GEMS), -1);
    wallet.initUserBalanceForFirstTimeIfNeeded_ForNoInternet();
    EXPECT_EQ(wallet.getUserBalance(GEMS), -1);
    wallet.initUserBalanceForFirstTimeIfNeeded();
    EXPECT_EQ(wallet.getUserBalance(GEMS), 4);
}

TEST_F(Wallet, LimitsOnlyTheCoinsOfABonus) {
    // 2500000 is added each time, but coins from a daily bonus or a secret gift are cut to
    // 1000000. Other sources of coins and other currencies with the same sources aren't limited.
    const std::tuple<ECurrency, ECurrencySource, int64_t> cases[] = {
        {COIN, ECurrencySource::DAILY_BONUS, 1000000}, {COIN, ECurrencySource::SECRET_GIFT, 1000000},
        {COIN, ECurrencySource::SPIN_WHEEL, 2500000},  {GEMS, ECurrencySource::DAILY_BONUS, 2500000},
        {XP, ECurrencySource::SECRET_GIFT, 2500000},
    };
    for (const auto& [currency, source, added] : cases) {
        // An unset balance of -1 counts as 0 when something is added, so the difference has to be
        // measured from 0.
        const int64_t before = std::max<int64_t>(wallet.getUserBalance(currency), 0);
        wallet.changeUserBalance(currency, 2500000, source);
        EXPECT_EQ(wallet.getUserBalance(currency) - before, added) << ECurrencySource_toString(source);
    }
}

TEST_F(Wallet, IsNeverNegativeAndRecordsTheHighestCoins) {
    wallet.setUserBalance(COIN, 5000, ECurrencySource::SPIN_WHEEL);
    wallet.changeUserBalance(COIN, -7000, ECurrencySource::UNKOWN, {}, 12);
    // 5000 - 7000 is cut to 0, and listeners get the balance after the cut. The bonus of 12 is
    // passed on to them and doesn't affect the balance.
    EXPECT_EQ(changes.back(), (Change{COIN, 5000, 0, 0, 0, ECurrencySource::UNKOWN, 12}));
    EXPECT_EQ(wallet.getUserBalance(COIN), 0);
    // The record keeps the highest balance, even after the coins are lost.
    EXPECT_EQ(GameUserPreferences::Inst().getLifeTimeMaxCoinBalance(), 5000);
}

TEST_F(Wallet, DoesNotOverflow) {
    constexpr int64_t top = std::numeric_limits<int64_t>::max();
    for (const int64_t below : {0, 3, 20}) {
        wallet.setUserBalance(COIN, top - below, ECurrencySource::SPIN_WHEEL);
        wallet.changeUserBalance(COIN, 10, ECurrencySource::SPIN_WHEEL);
        wallet.initializeInGameCurrency(COIN, 500);
        wallet.saveOnInGameAmountChange(COIN, 505);
        // 10 coins and then 5 chips are added, 15 in total. With 20 below the maximum, 5 remain
        // free. With 0 or 3, the balance must stop at the maximum and not wrap around to a
        // negative number.
        EXPECT_EQ(wallet.getUserBalance(COIN), top - std::max<int64_t>(below - 15, 0));
    }
}

TEST_F(Wallet, CreditsWhatThePlayerWonAtTheTable) {
    wallet.setUserBalance(COIN, 5000, ECurrencySource::INIT_USER_BALANCE);
    wallet.initializeInGameCurrency(COIN, 2000);
    // The chips at the table are part of the balance of 5000, which leaves 3000 outside. The
    // buy-in moves another 500 to the table.
    EXPECT_EQ(wallet.getOutsideGameCurrency(COIN), 3000);
    wallet.onBuyIn(COIN, 500);
    EXPECT_EQ(wallet.getOutsideGameCurrency(COIN), 2500);

    changes.clear();
    // 2500 is what the player brought, 2000 + 500, so nothing was won yet. With 3100 chips, the
    // win is 600.
    wallet.saveOnInGameAmountChange(COIN, 2500);
    EXPECT_TRUE(changes.empty());
    wallet.saveOnInGameAmountChange(COIN, 3100);
    EXPECT_EQ(changes, (std::vector{Change{COIN, 5000, 5600, 0, 0, ECurrencySource::INGAME_EARNING, 0}}));
}

TEST_F(Wallet, ReportsTheOldAndNewLevel) {
    EXPECT_EQ(wallet.getUserLevelInteger(XP), -1);
    const auto second = DbCurrencyLevel::getLevelByLevelId(XP, 2);
    // One point below the second level is still the first, so a single point must cause the change
    // from 1 to 2. Before any balance was set, the signal reports level 0.
    wallet.setUserBalance(XP, second->min - 1, ECurrencySource::INIT_USER_BALANCE);
    wallet.changeUserBalance(XP, 1, ECurrencySource::POKER_POT_WIN);
    EXPECT_EQ(changes,
              (std::vector{Change{XP, -1, second->min - 1, 0, 1, ECurrencySource::INIT_USER_BALANCE, 0},
                           Change{XP, second->min - 1, second->min, 1, 2, ECurrencySource::POKER_POT_WIN, 0}}));
    EXPECT_EQ(wallet.getUserLevel(XP)->levelId, 2);
}

TEST_F(Wallet, DetectsTheCheckpointOfALevel) {
    const auto level = DbCurrencyLevel::getLevelByLevelId(FAMEPOINTS, 3);
    // There is no level 99, so the call must change nothing.
    wallet.setUserBalanceToStartOfLevel(FAMEPOINTS, 99);
    EXPECT_TRUE(changes.empty());
    EXPECT_TRUE(wallet.hasUserReachedCheckPoint(FAMEPOINTS));
    wallet.setUserBalanceToStartOfLevel(FAMEPOINTS, 3);
    // The start of a level lies below its safe amount, so the checkpoint isn't reached yet. The
    // exact safe amount is enough to reach it.
    EXPECT_EQ(wallet.getUserBalance(FAMEPOINTS), level->min);
    EXPECT_FALSE(wallet.hasUserReachedCheckPoint(FAMEPOINTS));
    wallet.setUserBalance(FAMEPOINTS, level->safeAmount, ECurrencySource::UNKOWN);
    EXPECT_TRUE(wallet.hasUserReachedCheckPoint(FAMEPOINTS));
}

TEST_F(Wallet, SourceDecidesWhenAChangeIsReported) {
    using enum ECurrencySource;
    UserDetailManager::initSharedInstance(nullptr);
    register_(42);
    answer("/userCurrency/", "{}");
    // How many reports are sent before the player leaves the table, and how many in total.
    const std::tuple<ECurrency, ECurrencySource, size_t, size_t> cases[] = {
        {COIN, POKER_GAME, 0, 1},
        {COIN, POKER_POT_WIN, 0, 1},
        {COIN, INGAME_EARNING, 0, 1},
        {COIN, DAILY_BONUS, 1, 1},
        {COIN, RAGULAR_INAPP, 1, 1},
        {XP, TEENPATTI, 0, 1},
        {GEMS, TEENPATTI, 1, 1},
        {FAMEPOINTS, POKER_GAME, 1, 1},
        {BATTLE_PASS_POINTS, INGAME_EARNING, 1, 1},
        {XP, QUEST_COMPLETION_REWARD, 1, 1},
        {LINEAR_COLLECTABLE_POINTS1, POKER_GAME, 0, 0},
        {LINEAR_COLLECTABLE_POINTS1, LINEAR_COLLECTABLE_CHUNK_COLLECT, 0, 0},
    };
    // The list of sent calls grows over all cases, so each case subtracts those before it.
    size_t earlier = 0;
    for (const auto& [currency, source, atOnce, inTheEnd] : cases) {
        SCOPED_TRACE(ECurrency_toString(currency) + " from " + ECurrencySource_toString(source));
        wallet.changeUserBalance(currency, 5, source, {{"gameId", "10"}});
        settle();
        EXPECT_EQ(sent("/userCurrency/").size() - earlier, atOnce);
        wallet.flushPendingSyncs();
        settle();
        EXPECT_EQ(sent("/userCurrency/").size() - earlier, inTheEnd);
        earlier = sent("/userCurrency/").size();
    }
    // A report sent at once has the change, its source and the extra parameters. A flushed one has
    // only the balance, with a delta of 0.
    EXPECT_EQ(sent("/userCurrency/GEMS?balance=5&delta=5&gameId=10&source=TEENPATTI").size(), 1U);
    EXPECT_EQ(sent("/userCurrency/XP?balance=5&delta=0&source=UNKOWN").size(), 1U);
}

TEST_F(Wallet, CreditsPendingAmountsOnce) {
    wallet.setUserBalance(COIN, 100, ECurrencySource::INIT_USER_BALANCE);
    wallet.addToPendingCurrency(COIN, 700);
    // The pending amount must be in the store right away, so that it isn't lost if the app ends
    // before it's credited.
    EXPECT_EQ(engine::store().getString("PENDING_AMOUNT_TO_ADD_IN_USER_BAL_COIN"), "700");
    wallet.addAllPendingCurrenciesToUserBalance();
    wallet.addAllPendingCurrenciesToUserBalance();
    // 100 + 700. The first call also clears the pending amount, so the second adds nothing.
    EXPECT_EQ(wallet.getUserBalance(COIN), 800);
    EXPECT_EQ(wallet.getPendingCurrency(COIN), 0);
}

TEST_F(Wallet, AnimatesOnlyFameAndBattlePassPoints) {
    for (const ECurrency currency : {COIN, FAMEPOINTS, BATTLE_PASS_POINTS})
        wallet.changeUserBalance(currency, 40, ECurrencySource::SPIN_WHEEL);
    // No chips were set for this currency, so the count of 2 is a win of 2. It joins the 40 from
    // before, as amounts add up until they are cleared.
    wallet.saveOnInGameAmountChange(FAMEPOINTS, 2);
    EXPECT_EQ(wallet.getPendingDeltaCurrencyToAnimate(COIN), 0);
    EXPECT_EQ(wallet.getPendingDeltaCurrencyToAnimate(FAMEPOINTS), 42);
    wallet.clearPendingDeltaCurrencyToAnimate(FAMEPOINTS);
    EXPECT_EQ(wallet.getPendingDeltaCurrencyToAnimate(FAMEPOINTS), 0);
}

} // namespace
