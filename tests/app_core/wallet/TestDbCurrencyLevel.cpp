/*
 * Checks how levels are found in the static database, by amount and by number, with and without
 * the cache. It then repeats lookups with a missing or damaged database and with a device that
 * can't be written to. The last test covers the conversion of currencies to and from text.
 */
#include "app_core/wallet/DBConnectionManager.h"
#include "app_core/wallet/DbCurrencyLevel.h"
#include "app_core/wallet/unused/DbCurrency.h"
#include "cmake/Places.h"
#include "engine/files/Files.h"
#include "engine/testing/Testing.h"
#include "tests/EarlierRun.h"

#include <gtest/gtest.h>

#include <csignal>
#include <sys/resource.h>

using enum ECurrency;
namespace files = engine::files;

namespace {

// Turns a missing level into 0, which no real level uses, since their numbers start at 1.
int levelOf(ECurrency currency, int64_t amount) {
    const auto level = DbCurrencyLevel::getLevelByAmount(currency, amount);
    return level ? level->levelId : 0;
}

} // namespace

TEST(DbCurrencyLevel, FindsTheLevelOfEachAmount) {
    engine::testing::startTest();
    // If the writable directory contains an old copy of the database, it must not be used.
    files::addSearchPath(files::writablePath(), true);
    files::writeText("STATIC.db", "old");

    // The first round reads by amount before anything is cached. The second reads by number after
    // cacheAllLevels() and must find the same levels.
    for (int round = 0; round < 2; ++round) {
        for (const auto& [currency, count] : {std::pair(XP, 50), std::pair(FAMEPOINTS, 25)}) {
            // Levels must follow each other without a gap. Starting at -1 makes the first one
            // begin at 0, and each further one begins at the maximum of the one before plus 1.
            int64_t end = -1;
            for (int id = 1; id <= count; ++id) {
                const auto level = round == 0 ? DbCurrencyLevel::getLevelByAmount(currency, end + 1)
                                              : DbCurrencyLevel::getLevelByLevelId(currency, id);
                ASSERT_TRUE(level);
                EXPECT_EQ(level->levelId, id);
                EXPECT_EQ(level->min, end + 1);
                end = level->max;
                // The last level has -1 as its maximum, which means that it has no upper limit.
                // The largest possible amount must therefore still belong to it.
                EXPECT_EQ(levelOf(currency, id == count ? std::numeric_limits<int64_t>::max() : end), id);
            }
            EXPECT_EQ(end, -1);
            EXPECT_EQ(levelOf(currency, -1), 0);
        }
        // The cache is filled only at the end of the first round, so it must be empty here before
        // that.
        EXPECT_EQ(DbCurrencyLevel::getLevelByAmountFromCache(XP, 0) != nullptr, round == 1);
        DbCurrencyLevel::cacheAllLevels();
    }
    const auto level = DbCurrencyLevel::getLevelByLevelId(FAMEPOINTS, 7);
    EXPECT_EQ(level->name, "Pro");
    EXPECT_GT(level->rewardAmount1, 0);
    EXPECT_GT(level->rewardAmount2, 0);
    EXPECT_GT(level->safeAmount, level->min);
    EXPECT_EQ(DbCurrencyLevel::getAllLevelsForCurrency(GEMS).size(), 0);
    EXPECT_EQ(DbCurrency::getAllSorted(GEMS).at(0)->name, "GEMS");
}

class DbCurrencyLevelFault : public testing::TestWithParam<std::string> {};

TEST_P(DbCurrencyLevelFault, LookUpsReturnNothing) {
    // The process number keeps test processes that run at the same time out of each other's
    // directory.
    const std::string package = testing::TempDir() + "package_" + std::to_string(getpid()) + "/";
    files::makeDirectory(package);
    files::setPackagePath(package);
    engine::testing::startTest();
    if (GetParam() == "damaged")
        files::writeText(package + "STATIC.db", "no database");
    DbCurrencyLevel::cacheAllLevels();
    // Without a usable database, a lookup must end with no level and a message in the log, not
    // with a crash.
    EXPECT_EQ(levelOf(XP, 0), 0);
    EXPECT_TRUE(engine::testing::logged("STATIC.db") || engine::testing::logged("static database"));
    files::removeDirectory(package);
}

INSTANTIATE_TEST_SUITE_P(, DbCurrencyLevelFault, testing::Values("missing", "damaged"));

// On a full device, nothing can be written. The player must still get the chips for new levels.
TEST(DbCurrencyLevel, IsFoundWithoutRoomForACopy) {
    // By default, this signal ends a process that exceeds the file size limit. If it's ignored,
    // the write just fails, as on a full device.
    std::signal(SIGXFSZ, SIG_IGN);
    const rlimit none{0, RLIM_INFINITY};
    for (const bool hasCopy : {false, true})
        inEarlierRun([&] {
            // The limit is set in the earlier run, so it ends with that run and doesn't affect
            // other tests. A copy has to be written before it applies.
            engine::testing::startTest();
            files::setPackagePath(inBuild("/assets"));
            if (hasCopy)
                files::writeText("STATIC.db", files::readText(inBuild("/assets/STATIC.db")));
            setrlimit(RLIMIT_FSIZE, &none);
            EXPECT_GT(levelOf(XP, 3000), 1);
        });
}

TEST(ECurrency, HasTextsForPlayersAndFiles) {
    for (const auto currency : {COIN, XP, GEMS, FAMEPOINTS, LINEAR_COLLECTABLE_POINTS1, BATTLE_PASS_POINTS, UNKNOWN})
        EXPECT_EQ(ECurrency_fromString(ECurrency_toString(currency)), currency);
    // Names are case-sensitive, and an unknown one is read as COIN.
    EXPECT_EQ(ECurrency_fromString("gems"), COIN);
    EXPECT_EQ(ECurrency_toVisibleText(COIN, true, true), "CHIPS");
    EXPECT_EQ(ECurrency_toVisibleText(XP, false, true), "Xp");
    EXPECT_EQ(Ecurrency_amountToShortString(2'500'000, COIN, true), "$2.5M");
    EXPECT_EQ(Ecurrency_amountToShortString(2'500'000, COIN, false), "2.5M");
    EXPECT_EQ(Ecurrency_amountToShortString(5, GEMS, true), "Gems 5");
    EXPECT_EQ(Ecurrency_amountToShortString(5, XP, false), "XP");
    EXPECT_EQ(Ecurrency_amountToShortString(5, LINEAR_COLLECTABLE_POINTS1, false), "5LCP");
}
