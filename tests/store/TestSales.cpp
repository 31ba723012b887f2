/*
 * Tests when SaleManager starts a sale, using a fixed server time and a player whose state is
 * written straight into the preferences and the wallet. The first test runs a table of players
 * against a single sale that is reset for each row. The second moves the clock forward and follows
 * two competing sales. Server time, balances and sale counters are global, so they must be in
 * place before checkAndTriggerSales() is called, and the results are then read from the sale and
 * the manager.
 */
#include "Classes/store/InAppItemsManagerV2.h"
#include "Classes/store/SaleInAppItemV2.h"
#include "Classes/store/SaleManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/testing/Testing.h"

#include <gtest/gtest.h>

namespace {

constexpr int64_t now = 1'700'000'000;
constexpr int64_t hour = 3600;
// Doubles as the start time of a sale that hasn't run, and as the manager's answer when no sale
// has been seen.
constexpr int64_t never = -1;

// By default, a player who meets all conditions, and a sale that has never run. Times are in seconds before now.
struct Case {
    EInAppType type;
    bool starts;
    int64_t age = 30 * 24 * hour;
    int64_t lastStart = never;
    int64_t timesStarted = 0;
    bool isPayer = false;
    int64_t chips = 1'000'000;
    int64_t gems = 50;
};

// The sale may run from 48 hours before now to 48 hours after it, and lasts two hours once
// started. The manager takes ownership, so the raw pointer is fetched before the move and is valid
// only while the manager keeps the sale.
SaleInAppItemV2* addSale(const std::string& id, EInAppType type, int64_t priority = 1) {
    auto sale = std::make_unique<SaleInAppItemV2>(id, "$ 4.99", 500, true, type);
    sale->setValidatedByServer(true);
    sale->setSaleStartTime(now - 48 * hour);
    sale->setSaleEndTime(now + 48 * hour);
    sale->setValidityDuration(2 * hour);
    sale->setSaleVisibilityPriority(priority);
    SaleInAppItemV2* added = sale.get();
    InAppItemsManagerV2::getInstance().addInAppItem(std::move(sale));
    return added;
}

// The setting holds milliseconds as text, whereas the tests count in seconds.
void setServerTime(int64_t seconds) {
    AppConfig::Ins().setValueForKey("server_unix_timestamp", std::to_string(seconds * 1000));
}

// Applies the player's side of a case. The type, last start and counter belong to the sale and are
// set by the test itself.
void become(const Case& player) {
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    preferences.setFirstLaunchServerTimeStamp(now - player.age);
    preferences.setIsUserPayer(player.isPayer);
    UserCurrencyManager::getInstance().setUserBalance(ECurrency::COIN, player.chips, ECurrencySource::UNKOWN);
    UserCurrencyManager::getInstance().setUserBalance(ECurrency::GEMS, player.gems, ECurrencySource::UNKOWN);
}

} // namespace

TEST(SaleManager, StartsASaleOnlyIfItsConditionsAreMet) {
    engine::testing::startTest();
    setServerTime(now);
    using enum EInAppType;
    SaleInAppItemV2* sale = addSale("sale", STARTER_PACK);
    // Most limits are tested from both sides: a starter pack starts at an age of 600 seconds but
    // not at 599, and a bankruptcy sale at 20,000 chips but not at 20,001. For ONCE_BETWEEN_TIME,
    // a start 49 hours ago lies before the current 48-hour-old window and doesn't count, while one
    // 47 hours ago does.
    const Case cases[] = {
        {.type = STARTER_PACK, .starts = true, .age = 600},
        {.type = STARTER_PACK, .starts = false, .age = 599},
        {.type = STARTER_PACK, .starts = false, .lastStart = 1000 * hour},
        {.type = STARTER_PACK, .starts = false, .isPayer = true},
        {.type = NON_SPENDER_PACK, .starts = true, .age = 48 * hour, .lastStart = 9 * hour, .timesStarted = 3},
        {.type = NON_SPENDER_PACK, .starts = false, .age = 48 * hour - 1},
        {.type = NON_SPENDER_PACK, .starts = false, .lastStart = 9 * hour - 1},
        {.type = NON_SPENDER_PACK, .starts = false, .lastStart = 10 * hour, .timesStarted = 4},
        {.type = NON_SPENDER_PACK, .starts = false, .isPayer = true},
        {.type = BANKRUPTCY_SALE, .starts = true, .age = 660, .chips = 20'000},
        {.type = BANKRUPTCY_SALE, .starts = false, .age = 659, .chips = 20'000},
        {.type = BANKRUPTCY_SALE, .starts = false, .chips = 20'001},
        {.type = BANKRUPTCY_SALE, .starts = false, .lastStart = 23 * hour, .chips = 0},
        {.type = BANKRUPTCY_SALE, .starts = true, .lastStart = 25 * hour, .chips = 0},
        {.type = ONCE_BETWEEN_TIME, .starts = true, .lastStart = 49 * hour},
        {.type = ONCE_BETWEEN_TIME, .starts = false, .lastStart = 47 * hour},
        {.type = KING_SALE, .starts = true, .lastStart = 10 * hour, .timesStarted = 1},
        {.type = KING_SALE, .starts = false, .lastStart = 10 * hour, .timesStarted = 2},
        {.type = KING_SALE, .starts = true, .lastStart = 10 * hour, .timesStarted = 2, .isPayer = true},
        {.type = GEMS_SALE_1, .starts = true, .gems = 1},
        {.type = GEMS_SALE_2, .starts = false, .gems = 2},
        {.type = TIMED, .starts = false, .chips = 0, .gems = 0},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(EInAppType_toString(one.type) + " " + std::to_string(&one - cases));
        become(one);
        sale->setType(one.type);
        // Turns an age into a point in time: 9 hours become 1,700,000,000 - 32,400 =
        // 1,699,967,600. The marker must be passed on unchanged, since subtracting -1 would give a
        // start one second in the future.
        const int64_t before = one.lastStart == never ? never : now - one.lastStart;
        sale->setStartTime(before);
        GameUserPreferences::Inst().setInt64ForKey(sale->getPrefereceKeyForNumTimesShown(), one.timesStarted);
        SaleManager::getInstance().checkAndTriggerSales(1);
        EXPECT_EQ(sale->getStartTime(), one.starts ? now : before);
        // The flag counts as 0 or 1, so a sale that starts must raise the stored counter by
        // exactly one.
        EXPECT_EQ(sale->getNumberOfTimesShown(), one.timesStarted + one.starts);
        // Earlier runs in the table began almost nine hours ago or more and lasted two, so an
        // active sale can only be one that has just started.
        EXPECT_EQ(SaleManager::getInstance().getOneActiveSale(), one.starts ? sale : nullptr);
    }
}

TEST(SaleManager, RunsOneSaleAtATime) {
    engine::testing::startTest();
    // Without gems, the player qualifies for both gem sales, so the priority decides between them.
    become({.type = EInAppType::UNKNOWN, .starts = false, .gems = 0});
    SaleInAppItemV2* low = addSale("low", EInAppType::GEMS_SALE_1, 3);
    SaleInAppItemV2* high = addSale("high", EInAppType::GEMS_SALE_2, 5);
    const SaleManager& sales = SaleManager::getInstance();
    const auto check = [](int64_t time) {
        setServerTime(time);
        SaleManager::getInstance().checkAndTriggerSales(1);
    };
    // The server's time is unknown.
    SaleManager::getInstance().checkAndTriggerSales(1);
    EXPECT_EQ(sales.getLastTimeAnySaleSeen(), never);

    check(now);
    // Priority 5 wins over 3, although the other sale was added first.
    EXPECT_EQ(sales.getOneActiveSale(), high);
    EXPECT_EQ(high->getRemainingTimeInSeconds(), 2 * hour);
    // One second before the end, the running sale still blocks the other one.
    check(now + 2 * hour - 1);
    EXPECT_EQ(low->getStartTime(), never);
    // The sale ends, followed by a pause, which is short after a short sale.
    high->setValidityDuration(10);
    // With the shorter duration, the first sale ended at now + 10. The next is still held back at
    // now + 29 and starts at now + 30, which makes a pause of 20 seconds.
    check(now + 29);
    EXPECT_EQ(sales.getOneActiveSale(), nullptr);
    check(now + 30);
    EXPECT_EQ(sales.getOneActiveSale(), low);

    AppConfig::Ins().setValueForKey("server_unix_timestamp", "-1");
    EXPECT_EQ(high->getRemainingTimeInSeconds(), -1) << "without the server's time, it would run for years";
}
