/*
 * Tests the store of events that wait for the player, such as rewards for new levels and badges
 * for new collectables. An event is created with a new ID, filled, and then added; `saveToFile`
 * makes it outlast the run. `inEarlierRun` executes code as a previous run of the app, after which
 * the test looks at what is left. Other tests send signals and check how a helper turns them into
 * events, how rewards are merged and when events expire.
 */
#include "app_core/collectables/ECollectableTypeV2.h"
#include "app_core/events/FutureEventHelper.h"
#include "app_core/events/FutureEventsManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/Utils.h"
#include "app_core/text/ZvFileUtils.h"
#include "app_core/wallet/DbCurrencyLevel.h"
#include "app_core/wallet/ECurrencySource.h"
#include "engine/files/Files.h"
#include "engine/store/Store.h"
#include "engine/testing/Testing.h"
#include "tests/EarlierRun.h"

#include <gtest/gtest.h>

using enum ECurrency;
using Prize = GenericPrize;

namespace {

constexpr int xpLevelUp = 2;
constexpr int newCollectable = 220;

class FutureEvents : public testing::Test {
protected:
    FutureEvents() { engine::testing::startTest(); }

    static FutureEventsManager& store() { return FutureEventsManager::getInstance(); }
    static std::shared_ptr<Prize> coins(int64_t amount) {
        return std::make_shared<Prize>(Prize::EType::CURRENCY, static_cast<int32_t>(COIN), amount);
    }
    // The old balance is 10, so the default of 20 is a gain, and a smaller value such as 5 is a
    // loss.
    static void levelUp(ECurrency currency, int from, int to, ECurrencySource source = {}, int64_t newBalance = 20) {
        SignalManager::currencyBalanceChangedSignal(currency, 10, newBalance, from, to, source, 0);
    }
    // Returns the coins that the player still has to receive for new levels.
    static int64_t pendingCoins(int type) {
        const auto events = store().getFutureEventsByType(type);
        // Rewards of the same type are expected to be merged into one event, so reading the first
        // one is enough.
        EXPECT_LE(events.size(), 1);
        return events.empty() ? 0 : Prize::getCurrencyPrizeFromVector(events[0]->rewards, static_cast<int32_t>(COIN));
    }
    // Read from the level table, so the tests don't depend on the configured amounts.
    static int64_t rewardOf(int level) { return DbCurrencyLevel::getLevelByLevelId(XP, level)->rewardAmount1; }
};

} // namespace

TEST_F(FutureEvents, SurviveARestart) {
    inEarlierRun([] {
        // This event is never added, but its ID is used up: the next one gets 3, and after the
        // restart the count continues with 4.
        EXPECT_EQ(store().createFutureEvent(101)->futureEventID, 2);
        const auto event = store().createFutureEvent(230);
        EXPECT_EQ(event->futureEventID, 3);
        // The number exceeds 32 bits, and the text below contains quotation marks and letters
        // outside ASCII. Both must survive being saved.
        event->addIntegerToMap("collectableId", 5'000'000'000);
        event->addStringToMap("leaderboard_name", "नाम \"x\"");
        event->addReward(coins(1500));
        // 0 must come back as 0.
        event->expiryTime = 0;
        store().addFutureEvent(event);
        store().saveToFile();
    });
    const auto events = store().getFutureEventsByType(230);
    ASSERT_EQ(events.size(), 1);
    EXPECT_EQ(events[0]->getIntegerFromMap("collectableId", 0), 5'000'000'000);
    EXPECT_EQ(events[0]->getStringFromMap("leaderboard_name", ""), "नाम \"x\"");
    EXPECT_EQ(events[0]->getStringFromMap("missing", "default"), "default");
    EXPECT_EQ(pendingCoins(230), 1500);
    EXPECT_EQ(events[0]->expiryTime, 0);
    EXPECT_EQ(store().createFutureEvent(230)->futureEventID, 4);
}

// A new event must not get the id of an existing one, since both would be removed together.
TEST_F(FutureEvents, GetUnusedIdsIfTheLastIdIsLost) {
    // The first call uses up ID 2, so the stored event has ID 3. Without the file of the last ID,
    // the next one must be derived from the stored events: 3 + 1 = 4.
    inEarlierRun([] {
        store().generateNewFutureEventID();
        store().addFutureEvent(store().createFutureEvent(1));
        store().saveToFile();
        engine::files::removeFile(store().getLastIDFilePath());
    });
    EXPECT_EQ(store().createFutureEvent(1)->futureEventID, 4);
}

TEST_F(FutureEvents, AreEmptyIfTheirFileIsDamaged) {
    const std::string folder = engine::files::writablePath() + "cdn_others/future_events";
    engine::files::makeDirectory(folder);
    engine::files::writeText(folder + "/future_events.json", "damaged");
    EXPECT_TRUE(store().getFutureEventsByType(-1).empty());
    // The store must remain usable after it has failed to read the file.
    store().addFutureEvent(store().createFutureEvent(1));
    EXPECT_EQ(store().getFutureEventsByType(1).size(), 1);
}

TEST_F(FutureEvents, MergingRewardsLeavesTheConfigurationUnchanged) {
    const auto configured = coins(100);
    std::vector<int> told;
    const ScopedConnection listening =
        SignalManager::OnFutureEventChanged.connect([&](int type) { told.push_back(type); });
    // Each event gets the configured prize twice, 2 * 100, and the second event is merged into the
    // first: 400. The sums must be kept in copies, since `configured` is shared and would
    // otherwise grow with each event.
    for (int i = 0; i < 2; ++i) {
        const auto event = store().createFutureEvent(3);
        event->addReward(configured);
        event->addReward(configured);
        store().addFutureEvent(event, true, {}, {});
    }
    EXPECT_EQ(pendingCoins(3), 400);
    EXPECT_EQ(configured->amount, 100);

    const auto other = store().createFutureEvent(3);
    other->addStringToMap("purchase_product_id", "a");
    // The stored event has no "game_id" of 10, so this one isn't merged with it but stays
    // separate.
    store().addFutureEvent(other, true, {{"game_id", 10}}, {});
    EXPECT_EQ(store().getFutureEventsByType(3).size(), 2);
    EXPECT_EQ(store().getFutureEventsByFilter(3, {}, {{"purchase_product_id", "a"}}), FutureEvent::Events{other});
    EXPECT_TRUE(store().getFutureEventsByFilter(3, {}, {{"purchase_product_id", "b"}}).empty());
    store().clearFutureEventByID(other->futureEventID);
    // Three additions and one removal by ID have led to three signals.
    EXPECT_EQ(told, (std::vector{3, 3, 3}));
    // Listeners are told about this type although it has no events.
    store().clearAllFutureEventsByType(4);
    EXPECT_EQ(told.back(), 4);
}

TEST_F(FutureEvents, ExpireByServerTimeUnlessTheyWereEarned) {
    constexpr int questsCompleted = 201;
    const int64_t now = Utils::getTimeInSecs();
    inEarlierRun([&] {
        // Stores the same four expiry times for both types: 0, -1, a second ago and a second
        // ahead.
        for (const int type : {xpLevelUp, questsCompleted})
            for (const int64_t time : {int64_t{0}, int64_t{-1}, now - 1, now + 1}) {
                const auto event = store().createFutureEvent(type);
                event->expiryTime = time;
                store().addFutureEvent(event);
            }
        store().saveToFile();
    });
    // The app's change to the background makes the store remove expired events, so they are
    // counted afterwards.
    const auto leftOf = [](int type) {
        SignalManager::applicationDidEnterBackground();
        return store().getFutureEventsByType(type).size();
    };
    // The device's date is a month ahead.
    engine::testing::setWallMicros((now + 30 * 86'400) * 1'000'000);
    // The server's time isn't known yet, and the wrong date of the device must not delete
    // anything.
    EXPECT_EQ(leftOf(questsCompleted), 4);
    AppConfig::Ins().setValueForKey("server_unix_timestamp", Utils::int64ToString(now * 1000));
    // Only the event that expired a second ago is removed. 0 and -1 mean that an event doesn't
    // expire.
    EXPECT_EQ(leftOf(questsCompleted), 3);
    // Rewards for levels were earned, so even the expired one stays.
    EXPECT_EQ(leftOf(xpLevelUp), 4);
}

TEST_F(FutureEvents, FollowTheEndOfTheirFeatureEvent) {
    constexpr int crowns = 601;
    constexpr int64_t start = 1000;
    constexpr int64_t end = 2000;
    struct Case {
        const char* what;
        int64_t expiry;
        int64_t newStart;
        int64_t newEnd;
        int64_t after;
    };
    // An expiry at the old end, 2000, moves with the end while the start remains 1000. If both
    // change, this is the next feature event, and the old rewards last until the old end or the
    // new start, whichever is earlier: 2000 for a start at 2000, but 1900 for a start at 1900.
    // Other expiry times don't move.
    const Case cases[] = {
        {"prolonged", end, start, 2500, 2500},
        {"shortened", end, start, 1500, 1500},
        {"permanent", -1, start, 2500, -1},
        {"of the last feature event", start, start, 2500, start},
        {"the next feature event begins at the old end", end, end, 3000, end},
        {"the next feature event begins early", end, 1900, 2900, 1900},
        {"only the start is changed", end, 1100, end, end},
        {"no end", end, start, 0, end},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(one.what);
        store().clearAllFutureEventsByType(crowns);
        // Tells the store the current period before the event exists, so that the second call with
        // the same filter can be recognized as a change.
        store().followEnd(crowns, {}, start, end);
        const auto event = store().createFutureEvent(crowns);
        event->expiryTime = one.expiry;
        store().addFutureEvent(event);
        // Another trophy's event runs at the same time.
        store().followEnd(crowns, {{"collectableId", 7}}, start, 9000);
        store().followEnd(crowns, {}, one.newStart, one.newEnd);
        EXPECT_EQ(event->expiryTime, one.after);
    }
}

// The feature event is prolonged twice. The app is killed after it has received the first new end, before that is
// saved.
TEST_F(FutureEvents, FollowTheEndAfterAKill) {
    constexpr int crowns = 601;
    inEarlierRun([] {
        store().followEnd(crowns, {}, 1000, 2000);
        const auto event = store().createFutureEvent(crowns);
        event->expiryTime = 2000;
        store().addFutureEvent(event);
        store().saveToFile();
        // Holds back what is written from here on, so the end of 2500 is lost when `_exit` ends
        // the process without any cleanup.
        engine::store().hold();
        store().followEnd(crowns, {}, 1000, 2500);
        _exit(0);
    });
    store().followEnd(crowns, {}, 1000, 3000);
    // The saved end and the saved expiry time are both still 2000, so they match and the event
    // follows to 3000. If just the new end had been saved, the event would no longer be recognized
    // as belonging to it.
    EXPECT_EQ(store().getFutureEventsByType(crowns).front()->expiryTime, 3000);
}

TEST_F(FutureEvents, CollectTheRewardsOfNewLevels) {
    // The helper must exist before the first signal, since it is what turns level changes into
    // events.
    FutureEventHelper::getInstance();
    levelUp(XP, 3, 5);
    // The level that the player already had, 3, isn't rewarded again.
    EXPECT_EQ(pendingCoins(xpLevelUp), rewardOf(4) + rewardOf(5));
    levelUp(XP, 5, 6);
    EXPECT_EQ(pendingCoins(xpLevelUp), rewardOf(4) + rewardOf(5) + rewardOf(6));

    store().clearAllFutureEventsByType(xpLevelUp);
    // None of these is a newly earned level: the former level is 0, the level stays the same, the
    // balance is only loaded, the balance falls from 10 to 5, or the currency has no such rewards.
    levelUp(XP, 0, 5);
    levelUp(XP, 5, 5);
    levelUp(XP, 3, 5, ECurrencySource::INIT_USER_BALANCE);
    levelUp(XP, 3, 5, ECurrencySource::RETRIEVED_FROM_SERVER_ON_CREATE);
    levelUp(XP, 3, 5, {}, 5);
    levelUp(GEMS, 3, 5);
    EXPECT_EQ(pendingCoins(xpLevelUp), 0);
    levelUp(FAMEPOINTS, 3, 5);
    EXPECT_GT(pendingCoins(1), 0);
}

TEST_F(FutureEvents, BadgesCountEachNewCollectableOnce) {
    FutureEventHelper& helper = FutureEventHelper::getInstance();
    constexpr auto banner = static_cast<int>(ECollectableTypeV2::PROFILE_BANNER);
    // Despite its name, the call with two arguments adds a badge for a collectable. Adding 7 twice
    // counts once, so the banners make 2, and the tag below makes the total 3.
    for (const int collectableId : {7, 7, 8})
        helper.clearForNewCollectableNotifs(collectableId, banner);
    helper.clearForNewCollectableNotifs(9, static_cast<int>(ECollectableTypeV2::PROFILE_TAG));
    EXPECT_EQ(helper.getNotifCountForNewCollectable(7), 1);
    EXPECT_EQ(helper.getNotifCountForNewCollectables(banner), 2);
    EXPECT_EQ(helper.getNotifCountOnDashboardProfile(), 3);

    // With one argument, it removes the badges of this type. The one for the tag stays.
    helper.clearForNewCollectableNotifs(banner);
    EXPECT_EQ(helper.getNotifCountOnDashboardProfile(), 1);
    EXPECT_EQ(store().getFutureEventsByType(newCollectable).size(), 1);

    for (int i = 0; i < 2; ++i)
        helper.createForPiggyFillAnimation(500);
    EXPECT_EQ(store().getFutureEventsByType(101).size(), 1);
}

TEST_F(FutureEvents, AreSavedAtomicallyWithThePreferences) {
    const auto change = [](const std::function<void()>& written) {
        // While this object exists, changes are collected, and they are written together when it
        // is destroyed at the end of the lambda.
        const GameUserPreferences::OneWrite together;
        GameUserPreferences::OneWrite::whenWritten(written);
        GameUserPreferences::Inst().setInt64ForKey("won", 5);
        // Saving twice within the same write must not lose the first event.
        for (int i = 0; i < 2; ++i) {
            store().addFutureEvent(store().createFutureEvent(230));
            store().saveToFile();
        }
    };
    // The app is killed as soon as the changes are saved.
    inEarlierRun([&] { change([] { _exit(0); }); });
    EXPECT_EQ(GameUserPreferences::Inst().getInt64ForKey("won", 0), 5);
    EXPECT_EQ(store().getFutureEventsByType(230).size(), 2);
}

// Earlier versions of the game saved the events in a file.
TEST_F(FutureEvents, AreTakenOverFromTheirFile) {
    ZvFileUtils::getInstance().saveStringToEncryptedFile(engine::files::writablePath() +
                                                             "cdn_others/future_events/future_events.json",
                                                         R"({"futureEvents":[{"futureEventID":8,"type":230}]})");
    // The earlier run takes the event over, clears it and saves the now empty list.
    inEarlierRun([] {
        EXPECT_EQ(store().getFutureEventsByType(230).size(), 1);
        store().clearAllFutureEventsByType(230);
        store().saveToFile();
    });
    engine::dropStore();
    // The event has already been taken over and cleared, so it must not return from the old file.
    EXPECT_TRUE(store().getFutureEventsByType(230).empty());
}
