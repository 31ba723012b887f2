/*
 * Plays fame seasons from start to end against a set server time and checks what becomes of the
 * player's points, level and reward. LeagueRig::season sets the start of a season and the current
 * time. The season tests first call checkAndInitializeLastSeasonPlayTime, which puts a season on
 * record, and only then can checkAndDemoteOnSeasonEnd notice that it's over. In between they set
 * points, and afterwards they look at what remains. The last test covers how won chips become
 * points, either with a cap per level or by a table of ranges.
 */
#include "app_core/content/ZvRange.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/events/FutureEventsManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/GameUserPreferences.h"
#include "tests/world_tour/LeagueRig.h"

TEST(FameSeason, EndsOnceAndDemotesPlayersWithTooFewPoints) {
    LeagueRig game;
    LeagueRig::season(1000, 1010);
    // The first call on a new rig returns true. Without this season on record, the first row would
    // have no season that could end.
    EXPECT_TRUE(LeagueRig::levels().checkAndInitializeLastSeasonPlayTime());
    struct Row {
        int64_t points;
        int levelAfter;
        bool isDemoted;
    };
    // After each season, the player continues at the start of a level.
    const Row rows[] = {
        {13'000'000, 10, false}, {9'000'000, 9, true}, {100'000, 1, true}, {0, 1, false}, {7'000'000'000, 25, false}};
    int64_t start = 1000;
    for (const Row& row : rows) {
        LeagueRig::setPoints(row.points);
        // Each row needs a later start than the one before, because a season that has already been
        // handled doesn't end a second time.
        start += LeagueRig::seasonSeconds;
        LeagueRig::season(start, start + 10);
        // The result tells only whether a level was lost. With 0 points it's false, since there is
        // no level below 1. The 7'000'000'000 points need 64 bits.
        EXPECT_EQ(LeagueRig::levels().checkAndDemoteOnSeasonEnd(), row.isDemoted) << row.points;
        EXPECT_EQ(LeagueRig::points(), LeagueRig::startOf(row.levelAfter)) << row.points;
        EXPECT_FALSE(LeagueRig::levels().didLastSeasonEnd());
    }
}

// A season's end is only noticed in the lobby. Until then, the player may win more points at a table.
TEST(FameSeason, PointsWonAfterTheEndCountForTheNextOne) {
    LeagueRig game;
    int64_t start = 1000;
    LeagueRig::season(start, start + 10);
    LeagueRig::levels().checkAndInitializeLastSeasonPlayTime();
    const auto win = [] {
        // Points are limited per win, so five wins of 200'000 chips can bring more than a single
        // one of 1'000'000.
        for (int i = 0; i < 5; ++i)
            FameSystemController::getInstance().addFamePointsOnWinning(ECurrencySource::POKER_POT_WIN, 200'000);
    };
    // In the first pass, the player wins before the new season is announced, in the second after
    // the old one was closed. Both must lead to the same points, since the time of the win counts
    // and not the time of the check.
    for (const bool isOpenAtTheEnd : {true, false}) {
        SCOPED_TRACE(isOpenAtTheEnd);
        LeagueRig::setPoints(1'300'000);
        FameSystemController::getInstance().addFamePointsOnWinning(ECurrencySource::POKER_POT_WIN, 200'000);
        // Read before the late wins, which must not change the level of the reward that is due.
        const int level = LeagueRig::wallet().getUserLevelInteger(ECurrency::FAMEPOINTS);
        start += LeagueRig::seasonSeconds;
        // Only the time moves past the end here. The new season isn't announced until season() is
        // called below.
        LeagueRig::setServerTime(start + 5);
        if (isOpenAtTheEnd)
            win();
        LeagueRig::season(start, start + 10);
        LeagueRig::levels().checkAndDemoteOnSeasonEnd();
        if (!isOpenAtTheEnd)
            win();
        // The sum is the start of a level plus the five late wins. At 200'000 points each, that is
        // 850'000 + 1'000'000.
        EXPECT_EQ(LeagueRig::points(), 1'850'000);
        EXPECT_EQ(LeagueRig::levels().getLevelOfDueSeasonReward(), level);
    }
}

TEST(FameSeason, AnnouncedEarlyEndsTheLastOneOnlyOnce) {
    LeagueRig game;
    LeagueRig::season(1000, 1010);
    LeagueRig::levels().checkAndInitializeLastSeasonPlayTime();
    LeagueRig::setPoints(LeagueRig::startOf(12));
    // The announced season starts at 5000 while the time is only 1400, so the last one ends before
    // the new one has begun.
    LeagueRig::season(5000, 1400);
    EXPECT_TRUE(LeagueRig::levels().checkAndDemoteOnSeasonEnd());
    // Checking again with the same season must not cost a second level, which would leave the
    // player at level 10.
    EXPECT_FALSE(LeagueRig::levels().checkAndDemoteOnSeasonEnd());
    EXPECT_EQ(LeagueRig::points(), LeagueRig::startOf(11));
}

// The new points and the note that the season has ended must be stored together. With only the
// points stored, the next run would demote the player again, from 11 to 10. With only the note
// stored, the player would keep level 12.
TEST(FameSeason, EndsAtomicallyIfTheAppIsKilled) {
    engine::testing::startTest();
    const std::string directory = engine::files::writablePath();
    inEarlierRun([&] {
        // Both rigs use the same directory, so the second one finds what this run has stored.
        LeagueRig game({600, 270}, directory);
        LeagueRig::season(1000, 1010);
        LeagueRig::levels().checkAndInitializeLastSeasonPlayTime();
        LeagueRig::setPoints(LeagueRig::startOf(12));
        LeagueRig::season(1100, 1110);
        // The signal arrives in the middle of the reset. _exit ends the process at once, without
        // running destructors that might still save something. The failure below is reached only
        // if the signal never comes.
        const ScopedConnection killed = SignalManager::currencyBalanceChangedSignal.connect(
            [](ECurrency, int64_t, int64_t, int, int, ECurrencySource, int64_t) { _exit(0); });
        LeagueRig::levels().checkAndDemoteOnSeasonEnd();
        ADD_FAILURE() << "nothing was reset";
    });
    LeagueRig game({600, 270}, directory);
    LeagueRig::season(1100, 1120);
    // Nothing of the interrupted reset was kept, so the season can still end in this run.
    EXPECT_EQ(LeagueRig::points(), LeagueRig::startOf(12));
    EXPECT_TRUE(LeagueRig::levels().checkAndDemoteOnSeasonEnd());
    EXPECT_EQ(LeagueRig::points(), LeagueRig::startOf(11));
}

TEST(FameSeason, IsRestoredAfterTheClockWasAhead) {
    LeagueRig game;
    LeagueRig::season(1000, 1010);
    LeagueRig::levels().checkAndInitializeLastSeasonPlayTime();
    // The 5 extra points distinguish restored points from a mere return to the start of level 12.
    const int64_t before = LeagueRig::startOf(12) + 5;
    LeagueRig::setPoints(before);
    const auto chips = [] { return LeagueRig::wallet().getUserBalance(ECurrency::COIN); };
    // The clock is ahead, so the season ends and its reward is paid too early.
    LeagueRig::season(1100, 1110);
    LeagueRig::levels().checkAndDemoteOnSeasonEnd();
    LeagueRig::levels().paySeasonReward();
    const int64_t paid = chips();

    // The time is back in the season that started at 1000. The next call returns false this time,
    // but it brings back the points from before the early end.
    LeagueRig::season(1000, 1020);
    EXPECT_FALSE(LeagueRig::levels().checkAndInitializeLastSeasonPlayTime());
    EXPECT_FALSE(LeagueRig::levels().didLastSeasonEnd());
    EXPECT_EQ(LeagueRig::points(), before);
    // The points rise from level 11 to 12 again, which must not be announced as a new level.
    EXPECT_TRUE(FutureEventsManager::getInstance().getFutureEventsByType(FutureEventTypes::fameLevelUp).empty());

    LeagueRig::season(1100, 1110);
    EXPECT_TRUE(LeagueRig::levels().checkAndDemoteOnSeasonEnd());
    LeagueRig::levels().paySeasonReward();
    EXPECT_EQ(LeagueRig::points(), LeagueRig::startOf(11));
    // The season has now ended twice, but its reward was paid the first time, so the chips stay
    // the same.
    EXPECT_EQ(chips(), paid);
}

TEST(FamePoints, DependOnChipsLevelAndSource) {
    LeagueRig game;
    FameSystemDataManager& levels = LeagueRig::levels();
    struct Row {
        int level;
        int64_t chips;
        int64_t points;
    };
    // A win is worth at most a whole level in the first leagues, then a quarter of one, a twentieth, and so on.
    const Row rows[] = {
        {1, 99'999, 99'999},       {1, 100'001, 100'000},        {6, 10'000'000, 212'500},      {6, 100, 100},
        {11, 10'000'000, 350'000}, {16, 100'000'000, 1'200'000}, {21, 1'000'000'000, 5'000'000}};
    // At level 1, 100'001 chips exceed the cap by one. At level 6, 10'000'000 chips bring 212'500
    // points, a quarter of the level's 850'000, while 100 chips stay below the cap and count one
    // to one.
    for (const Row& row : rows) {
        LeagueRig::setPoints(LeagueRig::startOf(row.level));
        EXPECT_EQ(FameSystemController::getInstance().addFamePointsOnWinning(ECurrencySource::POKER_POT_WIN, row.chips),
                  row.points)
            << row.level << " " << row.chips;
        EXPECT_EQ(LeagueRig::points(), LeagueRig::startOf(row.level) + row.points);
    }

    // From here on, the table replaces the caps. The rows above rely on the initial mode, so this
    // must come after them.
    levels.conversionMode = 2;
    levels.addPointsTableRange(std::make_shared<ZvRange>(0, 100, 1, 2, 3, 4, 5));
    levels.addPointsTableRange(std::make_shared<ZvRange>(100, -1, 10, 20, 30, 40, 50));
    // A range includes its start but not its end, so 99 belongs to the first and 100 to the
    // second, whose end of -1 means no limit. The source selects the number: the first for a won
    // pot, the fifth for a Blackjack hand, and 0 for a source that has none.
    EXPECT_EQ(levels.getCoinsToFamePointsConversion(ECurrencySource::POKER_POT_WIN, 99), 1);
    EXPECT_EQ(levels.getCoinsToFamePointsConversion(ECurrencySource::BLACKJACK_HAND, 100), 50);
    EXPECT_EQ(levels.getCoinsToFamePointsConversion(ECurrencySource::TEENPATTI, 100), 0);
}
