/*
 * Plays seasons, points, purchases and clock changes to the battle pass manager and checks the
 * points, level and waiting rewards that result. A test calls launch() first, because the level
 * depends on the collectables that it delivers. Balances, preferences and collectables are shared
 * by the whole game, so a step builds on what the steps before it left behind. Tests about
 * restarts put parts of themselves into inEarlierRun, where the process may be ended, and check in
 * a later run what was stored. Rewards are written as tier/level: 1/0 is the free half of tier 1,
 * 1/1 the half that needs the pass.
 */
#include "Classes/store/InAppItemsManagerV2.h"
#include "app_core/content/EAssetDownloadType.h"
#include "app_core/settings/GameSpecificUserPrefences.h"
#include "app_core/wallet/EBattlePassLevelBenefits.h"
#include "tests/app_core/account/AccountTest.h"
#include "tests/quests/BattlePassTest.h"

using battle_pass::balance;
using battle_pass::buy;
using battle_pass::earn;
using battle_pass::learnOwned;
using battle_pass::manager;
using battle_pass::publish;
using battle_pass::waiting;
using ECurrency::BATTLE_PASS_POINTS;
using GameUserPreferencesKeys::BATTLE_PASS_LAST_SEASON_START_TIME;
using GameUserPreferencesKeys::SHOULD_SHOW_NEW_SEASON_NOTIF_ON_BATTLE_PASS_TAB;

namespace {

constexpr int64_t start = TestSeason::firstStart;

// Ends the process as soon as this balance changes, as if the system had killed the app.
ScopedConnection killAt(ECurrency currency) {
    return SignalManager::currencyBalanceChangedSignal.connect(
        [currency](ECurrency changed, int64_t, int64_t, int, int, ECurrencySource, int64_t) {
            // _exit runs no destructors and no exit handlers, so nothing is saved on the way out.
            // The status is 0, as after a normal end, so ADD_FAILURE has to follow the step that
            // should be cut short.
            if (changed == currency)
                _exit(0);
        });
}

// Returns what was paid, not the new balance, so a refused or repeated collection gives 0.
int64_t collect(int tier, int level) {
    const int64_t before = balance(ECurrency::COIN);
    manager().collectMileStoneRewards(tier, level);
    return balance(ECurrency::COIN) - before;
}

int64_t stored(const char* key) {
    return GameUserPreferences::Inst().getInt64ForKey(key, -1);
}

class BattlePass : public AccountTest {
protected:
    static void launch() {
        battle_pass::start();
        learnOwned();
    }
};

} // namespace

// The cases run in order on the same player. 150 points reach tiers 0 and 1, as the thresholds are
// 0, 100 and 300, and the pass adds their upper halves.
TEST_F(BattlePass, StartsFromScratchInEachSeason) {
    struct Case {
        const char* what;
        int64_t start;
        bool isActive;
        int64_t points;
        int level;
        int64_t storedStart;
        bool hasMark;
        const char* waiting;
    };
    constexpr int64_t next = start + TestSeason::length;
    const Case cases[] = {
        {"the first one", start, true, 150, 1, start, false, "0/1 1/0 1/1"},
        {"the same", start, true, 150, 1, start, false, "0/1 1/0 1/1"},
        {"an older one", start - 5, true, 150, 1, start, false, "0/1 1/0 1/1"},
        {"the next", next, true, 20, 0, next, true, ""},
        {"a pause", next, false, 20, 0, next, false, ""},
    };
    launch();
    // Points and pass come before any season is known, so the first one has to adopt them instead
    // of starting with its 20 free points.
    earn(150);
    buy();
    // The pass pays 50 and 5 gems at once. The sum stays 55 in all cases, so publishing a season,
    // even a new one, doesn't pay them again.
    const int64_t gems = 55;
    for (const Case& one : cases) {
        SCOPED_TRACE(one.what);
        GameUserPreferences::Inst().setBoolForKey(SHOULD_SHOW_NEW_SEASON_NOTIF_ON_BATTLE_PASS_TAB, false);
        publish({.start = one.start, .isActive = one.isActive, .freePoints = 20});
        EXPECT_EQ(balance(BATTLE_PASS_POINTS), one.points);
        EXPECT_EQ(manager().getUserBattlePassLevel(), one.level);
        EXPECT_EQ(stored(BATTLE_PASS_LAST_SEASON_START_TIME), one.storedStart);
        EXPECT_EQ(GameUserPreferences::Inst().getBoolForKey(SHOULD_SHOW_NEW_SEASON_NOTIF_ON_BATTLE_PASS_TAB, false),
                  one.hasMark);
        EXPECT_EQ(waiting(), one.waiting);
        EXPECT_EQ(balance(ECurrency::GEMS), gems);
    }
    // An empty file keeps the season. An invalid one ends it.
    battle_pass::publishText("");
    EXPECT_TRUE(manager().getConfig());
    battle_pass::publishText("{}");
    EXPECT_FALSE(manager().getConfig());
}

TEST_F(BattlePass, KeepsPendingRewardsIfTheSeasonIsProlonged) {
    launch();
    publish({});
    earn(150);
    const std::string rewards = waiting();
    // The end is replaced in the text, so this has to match the output of json() exactly.
    // Otherwise find() returns npos and replace() throws.
    const std::string end = R"("seasonEndTime":)" + std::to_string(start + TestSeason::length);
    std::string longer = TestSeason().json();
    longer.replace(longer.find(end), end.size(),
                   R"("seasonEndTime":)" + std::to_string(start + TestSeason::length + 86400));
    battle_pass::publishText(longer);
    // A minute after the old end and almost a day before the new one. Rewards lost here would mean
    // that the old end still counts.
    PlayerAtScreen::setServerTime(start + TestSeason::length + 60);
    SignalManager::applicationDidEnterBackground();
    EXPECT_EQ(waiting(), rewards);
}

TEST_F(BattlePass, RestoresProgressAfterTheClockWasAhead) {
    launch();
    publish({});
    earn(150);
    buy();
    // The clock is ahead, so the player already buys the pass of the next season.
    const TestSeason next{.start = start + TestSeason::length, .freePoints = 20};
    publish(next);
    buy();
    EXPECT_EQ(waiting(), "0/1");
    // Going back and forth twice shows that each season keeps its own points, pass and rewards.
    for (int times = 0; times < 2; ++times) {
        publish({});
        EXPECT_EQ(balance(BATTLE_PASS_POINTS), 150);
        EXPECT_EQ(manager().getUserBattlePassLevel(), 1);
        EXPECT_EQ(waiting(), "0/1 1/0 1/1");
        publish(next);
        EXPECT_EQ(balance(BATTLE_PASS_POINTS), 20);
        EXPECT_EQ(manager().getUserBattlePassLevel(), 1);
        EXPECT_EQ(waiting(), "0/1");
    }
    EXPECT_EQ(balance(ECurrency::GEMS), 110);
}

TEST_F(BattlePass, APassForALaterSeasonBeginsWithTheNextOne) {
    launch();
    // Moves the clock to one day after the start of the season before publishing it, so that it's
    // running when it arrives.
    const auto begin = [](int season) {
        const TestSeason published{.start = start + season * TestSeason::length};
        PlayerAtScreen::setServerTime(published.start + 86400);
        publish(published);
        return manager().getUserBattlePassLevel();
    };
    begin(0);
    // The player's clock is ahead by two seasons.
    begin(2);
    buy();
    // The pass was bought in season 2, but it doesn't cover the season that is running now.
    EXPECT_EQ(begin(0), 0);
    earn(100);
    // The clock is behind once. The running season isn't the next one afterwards.
    begin(-600);
    // The detour 600 seasons back must not make season 0 count as the next one, which would use up
    // the pass here.
    EXPECT_EQ(begin(0), 0);
    EXPECT_EQ(waiting(), "1/0");
    // Season 1 takes the pass, although it was bought while season 2 was showing. So season 2
    // finds none left.
    EXPECT_EQ(begin(1), 1);
    EXPECT_EQ(waiting(), "0/1");
    EXPECT_EQ(begin(2), 0);
}

TEST_F(BattlePass, KnowsThePlayersTierAndLevel) {
    launch();
    publish({});
    // A tier is reached at exactly its points: 99 is still tier 0, 100 is tier 1. Beyond the last
    // threshold the index stays at 2.
    for (const auto& [points, tier] : {std::pair{0, 0}, {99, 0}, {100, 1}, {299, 1}, {300, 2}, {9999, 2}})
        EXPECT_EQ(manager().getMileStoneIndex(points), tier) << points;
    // The thresholds may come unsorted. 150 has passed 50 and 100 and gets index 1, the place of
    // 100 in ascending order. Below the lowest one the index is -1.
    publish({.points = {50, 300, 100}});
    for (const auto& [points, tier] : {std::pair{49, -1}, {50, 0}, {150, 1}})
        EXPECT_EQ(manager().getMileStoneIndex(points), tier) << points;

    const auto own = [](int32_t id, int64_t count) {
        UserCollectableManagerV2::getInstance().addMyUserCollectable(id, count, false);
        return manager().getUserBattlePassLevel();
    };
    EXPECT_EQ(manager().getUserBattlePassLevel(), 0);
    EXPECT_EQ(own(10103, 1), 3);
    EXPECT_EQ(own(10103, 0), 0);
    EXPECT_EQ(own(10101, 1), 1);
    using enum EBattlePassLevelBenefits;
    // Level 1 has its own value of 20 for this benefit. At level 3 below, the 4 passed in comes
    // back, so the second argument serves as a default.
    EXPECT_EQ(manager().getBattlePassExtraPercenetForUser(wheelExtraPercent, 0), 20);
    EXPECT_EQ(own(10103, 2), 3);
    EXPECT_EQ(manager().getBattlePassExtraPercenetForUser(wheelExtraPercent, 4), 4);
}

TEST_F(BattlePass, GivesNoPointsAfterTheSeason) {
    launch();
    const GenericPrize::Prizes prizes{std::make_shared<GenericPrize>(GenericPrize::EType::CURRENCY, 0, 10),
                                      std::make_shared<GenericPrize>(GenericPrize::EType::CURRENCY, 5, 10)};
    const auto worth = [&] {
        const auto* pack = InAppItemsManagerV2::getInstance().getItemWithId("v2_regular_inapp_3");
        return std::vector<int64_t>{manager().getBppRewardForSitngoBuyIn(1000),
                                    manager().getBppRewardForInAppItem(pack),
                                    std::ssize(manager().getFilteredRewardInCaseOfBattlePassSeasonOver(prizes))};
    };
    EXPECT_EQ(worth(), (std::vector<int64_t>{0, 0, 2}));
    publish({});
    EXPECT_EQ(worth(), (std::vector<int64_t>{7, 9, 2}));
    EXPECT_EQ(manager().getBppRewardForSitngoBuyIn(1001), 0);
    EXPECT_EQ(manager().getSeasonRemainingSeconds(), TestSeason::length - 86400);
    // This second still belongs to the season. One second later the buy-in gives nothing and one
    // prize is dropped, while the purchase still gives its 9 points until the season becomes
    // inactive.
    PlayerAtScreen::setServerTime(start + TestSeason::length);
    EXPECT_EQ(worth(), (std::vector<int64_t>{7, 9, 2}));
    PlayerAtScreen::setServerTime(start + TestSeason::length + 1);
    EXPECT_EQ(worth(), (std::vector<int64_t>{0, 9, 1}));
    publish({.isActive = false});
    EXPECT_EQ(worth(), (std::vector<int64_t>{0, 0, 1}));
}

TEST_F(BattlePass, BoughtAfterTheSeasonCountsForTheNext) {
    launch();
    publish({});
    // At this second points are still given, but a pass already belongs to the next season.
    PlayerAtScreen::setServerTime(start + TestSeason::length);
    buy();
    EXPECT_EQ(manager().getUserBattlePassLevel(), 0);
    publish({.start = start + TestSeason::length});
    EXPECT_EQ(manager().getUserBattlePassLevel(), 1);
    EXPECT_EQ(balance(ECurrency::GEMS), 55);
}

// The player gets the same rewards, each once, in whatever order the points, the pass and the season arrive, and even
// if the app is killed.
TEST_F(BattlePass, GivesEachEarnedRewardOnce) {
    enum EStep { POINTS, PASS, SEASON };
    // The trace names a case by the flag and its first two steps: 021 is a run without a kill, in
    // the order SEASON, PASS, POINTS.
    const std::vector<std::vector<EStep>> orders = {
        {POINTS, PASS, SEASON}, {SEASON, POINTS, PASS}, {SEASON, PASS, POINTS}, {PASS, SEASON, POINTS}};
    for (const bool isKilled : {false, true})
        for (const auto& order : orders) {
            SCOPED_TRACE(std::to_string(isKilled) + std::to_string(order[0]) + std::to_string(order[1]));
            inEarlierRun([&] {
                const auto play = [&] {
                    launch();
                    for (const EStep step : order) {
                        // After a kill the points may already be stored, and earning them again
                        // would give 600. The pass and the season are delivered again, and this
                        // must not pay twice.
                        if (step == POINTS && balance(BATTLE_PASS_POINTS) < 300)
                            earn(300);
                        else if (step == PASS)
                            buy();
                        else if (step == SEASON)
                            publish({});
                    }
                };
                if (isKilled)
                    inEarlierRun([&] {
                        launch();
                        const ScopedConnection killing = killAt(ECurrency::GEMS);
                        play();
                        ADD_FAILURE() << "nothing was credited";
                    });
                play();
                EXPECT_EQ(waiting(), "0/1 1/0 1/1 2/0 2/1");
                EXPECT_EQ(battle_pass::events(), 5U);
                EXPECT_EQ(balance(ECurrency::GEMS), 55);
                EXPECT_EQ(manager().getUserBattlePassLevel(), 1);
            });
            // The stored data outlives the process, so it's wiped before the next order. The
            // directory has to exist again for the next run to write to.
            std::filesystem::remove_all(engine::files::writablePath());
            engine::files::makeDirectory(engine::files::writablePath());
        }
}

TEST_F(BattlePass, PaysARewardOnceEvenIfTheAppIsKilled) {
    inEarlierRun([] {
        launch();
        publish({});
        earn(300);
    });
    const int64_t reward = TestSeason::chips(1, 0);
    inEarlierRun([] {
        launch();
        publish({});
        const ScopedConnection killing = killAt(ECurrency::COIN);
        collect(1, 0);
        ADD_FAILURE() << "nothing was credited";
    });
    // The app was killed before anything was saved, so the chips can still be collected.
    inEarlierRun([&] {
        launch();
        publish({});
        EXPECT_EQ(balance(ECurrency::COIN), 0);
        EXPECT_EQ(collect(1, 0), reward);
        EXPECT_EQ(collect(1, 0), 0);
    });
    launch();
    publish({});
    // The balance and the list of rewards were both saved. With just one of them, the chips would
    // be lost or could be collected twice.
    EXPECT_EQ(balance(ECurrency::COIN), reward);
    EXPECT_EQ(waiting(), "2/0");
    EXPECT_EQ(battle_pass::events(), 1U);
    EXPECT_EQ(collect(1, 0), 0);
}

// The backend hasn't received any changes, so at the next start it reports the old balance and level.
TEST_F(BattlePass, ARestartDoesNotBringBackTheOldSeason) {
    const TestSeason next{.start = start + TestSeason::length, .freePoints = 20};
    inEarlierRun([&] {
        launch();
        publish({});
        earn(150);
        buy();
        publish(next);
        EXPECT_EQ(balance(BATTLE_PASS_POINTS), 20);
    });
    // No learnOwned() here: the owned collectables come below, from a server that still lists the
    // old pass.
    battle_pass::start();
    EXPECT_TRUE(UserCurrencyManager::getInstance().isReportPending(BATTLE_PASS_POINTS))
        << "the server's old balance must not replace it";
    EXPECT_EQ(balance(BATTLE_PASS_POINTS), 20);
    publish(next);
    rapidjson::Document owned;
    owned.Parse(R"([{"userCollectableId":1,"userId":11,"collectableId":10101,"count":1}])");
    EXPECT_EQ(manager().getUserBattlePassLevel(), 0);
    UserCollectableManagerV2::getInstance().OnUserCollectablesFromServer(owned, true, battle_pass::me);
    EXPECT_EQ(manager().getUserBattlePassLevel(), 0);
    EXPECT_EQ(waiting(), "");
    // 20 and 100 make 120, which passes the 100 of tier 1 but not the 300 of tier 2.
    earn(100);
    EXPECT_EQ(waiting(), "1/0");
    // The player can buy the pass again, with the same benefits as the first time.
    buy();
    EXPECT_EQ(waiting(), "0/1 1/0 1/1");
    EXPECT_EQ(balance(ECurrency::GEMS), 110);
}

TEST_F(BattlePass, AnnouncesOnlyRewardsThatCanBeCollected) {
    launch();
    publish({.prizes = R"([{"type":2,"prizeID":2101,"amount":1}])"});
    earn(100);
    EXPECT_EQ(manager().getAllClaimableRewards().size(), 1U);
    // The true becomes a count of 1. Once the item is owned there's nothing left to collect, so
    // its reward leaves the list.
    UserCollectableManagerV2::getInstance().addMyUserCollectable(2101, true, false);
    EXPECT_TRUE(manager().getAllClaimableRewards().empty());
    earn(200);
    EXPECT_EQ(manager().getAllClaimableRewards().size(), 1U);
    // Points that weren't earned unlock nothing.
    manager().clearAllPendingRewardsFromFutureEvent();
    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    for (const ECurrencySource source :
         {ECurrencySource::RETRIEVED_FROM_SERVER_ON_CREATE, ECurrencySource::RESTORE_USER_DATA_FROM_OTHER_DEVICE}) {
        // Back to 0 first, so that both sources make the same jump over all thresholds.
        wallet.setUserBalance(BATTLE_PASS_POINTS, 0, ECurrencySource::QA_INTERFACE);
        wallet.setUserBalance(BATTLE_PASS_POINTS, 300, source);
        EXPECT_EQ(waiting(), "");
    }
}

// The player restores another account before the season is known. The points from before must still unlock their
// rewards.
TEST_F(BattlePass, KeepsItsRewardsIfTheRestoredAccountHasFewerPoints) {
    launch();
    earn(100);
    // 50 is below the 100 of tier 1, so the season can't learn of the reward from the balance
    // alone.
    UserCurrencyManager::getInstance().restoreBalance(BATTLE_PASS_POINTS, 50);
    publish({});
    EXPECT_EQ(waiting(), "1/0");
}

TEST_F(BattlePass, UsesPicturesOnceTheirPackageIsComplete) {
    launch();
    const auto report = [](EAssetDownloadType type, int result) {
        SignalManager::onAssetDownloadQueueV2DownloadResult(result, static_cast<int>(type), "", 4, "");
        return manager().getBattlePassBackgroundImagePath();
    };
    publish({.strings = R"("assetsLocalStoragePath":"look","assetIntegrityVerificationFileName":"proof")",
             .more = R"(,"backgroundImagePath":"look/a.jpg","loadingLayerImagePath":"look/b.jpg")"});
    using enum EAssetDownloadType;
    EXPECT_EQ(report(FEATURE_BASE_PACKAGE, -1), "");
    EXPECT_EQ(GameSpecificUserPrefences::getBattlePassSeasonBasedLoadingLayerImagePath(), "");
    engine::files::makeDirectory(engine::files::writablePath() + "look");
    engine::files::writeText(engine::files::writablePath() + "look/proof", "x");
    // The files exist now, but the type has to be the base package, and a result of 5 doesn't
    // count either. 2 does.
    EXPECT_EQ(report(IMAGES, -1), "");
    EXPECT_EQ(report(FEATURE_BASE_PACKAGE, 5), "");
    EXPECT_EQ(report(FEATURE_BASE_PACKAGE, 2), "look/a.jpg");
    EXPECT_EQ(GameSpecificUserPrefences::getBattlePassSeasonBasedLoadingLayerImagePath(), "look/b.jpg");
    EXPECT_EQ(manager().getTileText(1, 1), "Tile 1/1");
    // Tiers run from 0 to 2, so tier 3 has no text and the answer is an empty string.
    EXPECT_EQ(manager().getTileText(3, 1), "");

    for (const auto& [xp, qualifies] : {std::pair{119, false}, {120, true}}) {
        UserCurrencyManager::getInstance().setUserBalance(ECurrency::XP, xp, ECurrencySource::QA_INTERFACE);
        EXPECT_EQ(manager().qualifiesForDynamicLoadingScreens(), qualifies);
    }
}
