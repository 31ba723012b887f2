#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/wallet/CurrencyGenerator.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/store/Store.h"
#include "tests/EarlierRun.h"
#include "tests/app_core/account/AccountTest.h"

using enum ECurrency;

namespace {

class GemGenerator : public AccountTest {
protected:
    GemGenerator() { generator.initialize(GEMS, 7200, 1, 3); }

    void setGems(int64_t gems) { wallet.setUserBalance(GEMS, gems, ECurrencySource::INIT_USER_BALANCE); }
    int64_t start() const { return std::stoll(engine::store().getString("CURRENCY_GENERATOR_COLL_TIMEGEMS", "-1")); }

    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    CurrencyGenerator& generator = CurrencyGenerator::getInstance(GEMS);
};

TEST_F(GemGenerator, CreditsFullIntervalsUpToTheCap) {
    struct Case {
        int64_t gems;
        int64_t start;
        int64_t now;
        int64_t credit;
        int64_t newStart;
        int64_t timeLeft;
    };
    // Gems are credited every 7200 seconds. All times are in seconds of the server's clock.
    const Case cases[] = {
        {1, 10000, 24399, 1, 24399, 7200}, // One gem for the first interval. The rest of the time is dropped.
        {1, 10000, 17199, 0, 10000, 1},    // The interval isn't over yet.
        {2, 10000, 24400, 1, 24400, 7200}, // Two gems are owed, but only one fits under the cap.
        {0, 10000, 10000 + 2 * 86400, 3, 10000 + 2 * 86400, 7200},
        {3, 10000, 24400, 2, 24400, 7200}, // The timer was running at the cap, so both are paid.
        {0, -1, 99999, 0, -1, 7200},       // The timer is stopped.
        {0, 10000, 0, 0, 10000, -1},       // The server's time is unknown.
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(std::to_string(c.gems) + " gems at " + std::to_string(c.now));
        setGems(c.gems);
        generator.resetAfterCollection(c.start * 1000);
        generator.applyGeneratedAmount(c.now * 1000);
        EXPECT_EQ(wallet.getUserBalance(GEMS) - c.gems, c.credit);
        EXPECT_EQ(start(), c.newStart);
        EXPECT_EQ(generator.getRemainingTime(c.now * 1000), c.timeLeft);
    }
}

TEST(CurrencyGenerator, AGemIsCreditedOnceIfTheAppIsKilled) {
    engine::testing::startTest();
    const auto credit = [] {
        CurrencyGenerator& generator = CurrencyGenerator::getInstance(GEMS);
        generator.initialize(GEMS, 7200, 1, 3);
        generator.applyGeneratedAmount(17'200'000);
    };
    inEarlierRun([&] {
        UserCurrencyManager::getInstance().setUserBalance(GEMS, 0, ECurrencySource::INIT_USER_BALANCE);
        CurrencyGenerator::getInstance(GEMS).resetAfterCollection(10'000'000);
        const ScopedConnection kill = SignalManager::currencyBalanceChangedSignal.connect(
            [](ECurrency, int64_t, int64_t, int, int, ECurrencySource, int64_t) { _exit(0); });
        credit();
        ADD_FAILURE() << "nothing was credited";
    });
    for (int launch = 0; launch < 2; ++launch) {
        credit();
        EXPECT_EQ(UserCurrencyManager::getInstance().getUserBalance(GEMS), 1);
    }
}

TEST_F(GemGenerator, RunsOnlyBelowTheCap) {
    setGems(0);
    generator.checkAndResetTimer(-1);
    EXPECT_EQ(start(), -1);
    generator.checkAndResetTimer(5000 * 1000);
    EXPECT_EQ(start(), 5000);
    EXPECT_EQ(generator.getRemainingTime(5000 * 1000), 7200);
    EXPECT_EQ(generator.getRemainingTime(12199 * 1000), 1);
    EXPECT_EQ(generator.getRemainingTime(12200 * 1000), 7200);

    // The timer was started when the clock was wrong. It's restarted, so that the player doesn't wait for years.
    generator.resetAfterCollection(4'000'000'000 * 1000);
    generator.checkAndResetTimer(13000 * 1000);
    EXPECT_EQ(start(), 13000);

    // The timer stops or starts as soon as the balance changes.
    AppConfig::Ins().setValueForKey("server_unix_timestamp", "20000000");
    wallet.changeUserBalance(GEMS, 10, ECurrencySource::RAGULAR_INAPP);
    EXPECT_TRUE(generator.isSaturated());
    EXPECT_EQ(start(), -1);
    wallet.changeUserBalance(GEMS, -8, ECurrencySource::UNKOWN);
    EXPECT_EQ(start(), 20000);

    // The main menu calls this in every frame, so nothing must be written unless something changes.
    const std::string file = engine::files::writablePath() + "store.json";
    const int64_t size = engine::files::sizeOf(file);
    for (int frame = 0; frame < 100; ++frame)
        generator.checkAndResetTimer(20001 * 1000 + frame * 16);
    EXPECT_EQ(engine::files::sizeOf(file), size);
}

TEST_F(GemGenerator, DoesNothingAfterItWasDeleted) {
    CurrencyGenerator::deleteInstance(GEMS);
    EXPECT_FALSE(CurrencyGenerator::getInstance(GEMS).isInitialized());
    AppConfig::Ins().setValueForKey("server_unix_timestamp", "20000000");
    setGems(0);
    EXPECT_EQ(start(), -1);
}

} // namespace
