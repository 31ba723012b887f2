/*
 * Checks how a mini game event counts keys, points and trophies through its life: free keys at the
 * start, progress from won pots, purchases, the end, and the move to another event. A MiniGameRig
 * sets the event up; enter() and setServerTime() then move the game to another event or moment,
 * and the tests compare the counts afterwards. Keys and progress are kept in records of
 * FutureEventsManager that expire, so many cases ask which records still count at a given server
 * time. The manager, its configuration and the records are shared, so the order of steps within a
 * test matters.
 */
#include "Classes/store/InAppItemV2.h"
#include "app_core/events/FutureEventKeys.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/events/FutureEventsManager.h"
#include "app_core/wallet/ECurrencySource.h"
#include "tests/EarlierRun.h"
#include "tests/meta_game/MiniGameRig.h"

using enum ECurrencySource;

namespace {

MetaGameSystemManager& event() {
    return MiniGameRig::event();
}

// Reads the end anew on each call, so a test that needs the end of an earlier event has to store
// it before it changes the event.
int64_t endTime() {
    return event().config->getEndTime();
}

} // namespace

TEST(MetaGameSystemManager, WonPotsEarnKeys) {
    MiniGameRig game;
    std::string told;
    const ScopedConnection connection =
        SignalManager::onSingleKeyProgress.connect([&](int64_t before, int64_t added, int64_t perKey) {
            // The signal comes before the key is added: 40 + 25 points pass 50, yet the listener
            // still counts 3 keys, and only after the call are there 4.
            told = std::to_string(before) + "+" + std::to_string(added) + "/" + std::to_string(perKey) + " with " +
                   std::to_string(event().getNumOfUserKeys());
        });
    EXPECT_EQ(event().getNumOfUserKeys(), 3) << "a new event must start with free keys";
    struct Row {
        ECurrencySource source;
        int64_t pot;
        int64_t before;
        const char* told;
        int64_t keys;
        int64_t rest;
    };
    // A key costs 50 points, so 40 + 25 = 65 gives one key and leaves 15. The source in the last
    // row earns nothing and sends no signal.
    const Row rows[] = {
        {POKER_POT_WIN, 999, 0, "0+5/50 with 3", 3, 5},
        {BLACKJACK_HAND, 1000, 40, "40+6/50 with 3", 3, 46},
        {POKER_POT_WIN, 5'000'000, 40, "40+25/50 with 3", 4, 15},
        {SIT_N_GO_GAME_WIN, 5000, 40, "", 4, 40},
    };
    for (const Row& row : rows) {
        // Progress starts from zero in each row, but keys add up, so the expected keys depend on
        // the order of the rows.
        FutureEventsManager::getInstance().clearAllFutureEventsByType(FutureEventTypes::miniGameKeyProgress);
        if (row.before > 0)
            event().increaseSingleKeyProgress(MiniGameRig::trophy, row.before, endTime());
        // Drops whatever the preparation above has reported, so that an empty text proves that the
        // win itself sent no signal.
        told.clear();
        event().increseSingleKeyProgressOnWinning(row.source, row.pot);
        EXPECT_EQ(told, row.told);
        EXPECT_EQ(event().getNumOfUserKeys(), row.keys);
        EXPECT_EQ(event().getSingleKeyUserProgress(), row.rest);
    }
    // The last row left 40 points: 40 + 130 = 170 pays for three keys, 4 + 3 = 7, and leaves 20.
    event().increaseSingleKeyProgress(MiniGameRig::trophy, 130, endTime());
    EXPECT_EQ(event().getNumOfUserKeys(), 7) << "several at once";

    // The 20 points left and 30 more would reach the former price of 50, so an eighth key would
    // show that the old price still counts.
    event().config->pointsRequiredForOneKey = 0;
    event().increaseSingleKeyProgress(MiniGameRig::trophy, 30, endTime());
    EXPECT_EQ(event().getNumOfUserKeys(), 7) << "with 0 points per key, no key can be earned";
}

TEST(MetaGameSystemManager, KeepsKeysUntilTheEventEnds) {
    MiniGameRig game;
    // Taking 5 from the 3 free keys stops at 0 and doesn't go below.
    event().addOrDeductUserKeys(MiniGameRig::trophy, -5, endTime());
    EXPECT_EQ(event().getNumOfUserKeys(), 0);
    MiniGameRig::enter(1);
    EXPECT_EQ(event().getNumOfUserKeys(), 0) << "free keys must be given only once";

    // The device's clock is past the end of the event.
    event().addOrDeductUserKeys(MiniGameRig::trophy, 4, endTime());
    engine::testing::setWallMicros((endTime() + 100'000) * 1'000'000);
    event().increseSingleKeyProgressOnWinning(POKER_POT_WIN, 500);
    EXPECT_EQ(event().getNumOfUserKeys(), 4);
    EXPECT_EQ(event().getSingleKeyUserProgress(), 5);

    // The player has too many chips for the event for a while, but keeps the keys.
    event().config->maxCurrency0 = 1;
    // The count reads 0 while the limit excludes the player, but the stored keys can still change:
    // 4 + 1 = 5 once -1 lifts the limit.
    EXPECT_EQ(event().getNumOfUserKeys(), 0);
    event().addOrDeductUserKeys(MiniGameRig::trophy, 1, endTime());
    event().config->maxCurrency0 = -1;
    EXPECT_EQ(event().getNumOfUserKeys(), 5);

    // The next event starts.
    const int64_t over = endTime();
    MiniGameRig::setServerTime(over + 1);
    EXPECT_EQ(event().getNumOfUserKeys(), 0);
    // The new event begins at the old end, and the server time is one second into it. The 5 old
    // keys and 5 points no longer count.
    event().config->startTime = over;
    event().config->endTime = over + 1000;
    event().addFreeKeysAtStart();
    EXPECT_EQ(event().getNumOfUserKeys(), 3);
    EXPECT_EQ(event().getSingleKeyUserProgress(), 0);
}

TEST(MetaGameSystemManager, KeepsKeysAndPointsIfTheEventIsProlonged) {
    MiniGameRig game;
    const int64_t firstEnd = endTime();
    game.sell("v2_meta_game_system_keys_3");
    game.advance(0.1);
    event().increaseUserProgressForTrophy(7);
    event().increaseSingleKeyProgress(MiniGameRig::trophy, 20, firstEnd);
    MiniGameRig::enter(1, 0, 86400);
    // This is past the end with which the progress was stored, but within the added day, so the
    // records must follow the new end.
    MiniGameRig::setServerTime(firstEnd + 60);
    SignalManager::applicationDidEnterBackground();
    EXPECT_EQ(event().getNumOfUserKeys(), 3 + 20);
    EXPECT_EQ(MiniGameRig::points(), 7);
    EXPECT_EQ(event().getSingleKeyUserProgress(), 20);
}

// The game is started once with a date in the next event, which has the same trophy. The player switches to the phone's
// settings to correct it.
TEST(MetaGameSystemManager, KeepsBoughtKeysIfTheDateWasAheadOnce) {
    MiniGameRig game;
    const int64_t length = endTime() - event().config->getStartTime();
    game.sell("v2_meta_game_system_keys_3");
    game.advance(0.1);
    event().increaseUserProgressForTrophy(7);
    MiniGameRig::enter(2, length);
    EXPECT_EQ(event().getNumOfUserKeys(), 3);
    event().increaseUserProgressForTrophy(1);
    SignalManager::applicationDidEnterBackground();

    MiniGameRig::enter(1);
    // One key is spent in each pass, so the total falls from 23 to 22 and 21, and the first record
    // has to hold all of it each time.
    for (const int64_t spent : {0, 1, 2}) {
        EXPECT_EQ(event().getNumOfUserKeys(), 3 + 20 - spent);
        const auto stored = FutureEventsManager::getInstance().getFutureEventsByType(FutureEventTypes::miniGameKeys);
        EXPECT_EQ(stored.front()->getIntegerFromMap(FutureEventKeys::MINI_GAME_KEYS, 0), 3 + 20 - spent)
            << "earlier versions of the app read only the first record";
        event().addOrDeductUserKeys(MiniGameRig::trophy, -1, endTime());
    }
    EXPECT_EQ(MiniGameRig::points(), 7);
    // The later event must still have its own 3 free keys and 1 point, unmixed with those of the
    // first event.
    MiniGameRig::enter(2, length);
    EXPECT_EQ(event().getNumOfUserKeys(), 3);
    EXPECT_EQ(MiniGameRig::points(), 1);
}

TEST(MetaGameSystemManager, KeysBoughtWhileTheDateIsAheadCanBeUsedOnce) {
    MiniGameRig game;
    constexpr int64_t month = 30 * 86400;
    MiniGameRig::enter(2, month);
    game.sell("v2_meta_game_system_keys_3");
    game.advance(0.1);
    event().increaseUserProgressForTrophy(1);
    event().increaseSingleKeyProgress(MiniGameRig::trophy, 20, endTime());
    MiniGameRig::enter(1);
    EXPECT_EQ(event().getNumOfUserKeys(), 3 + 20);
    EXPECT_EQ(MiniGameRig::points(), 0) << "or all events until then would begin with these points";
    EXPECT_EQ(event().getSingleKeyUserProgress(), 0);
    for (int games = 0; games < 5; ++games)
        event().takeKeyForGame();
    // Free keys are spent first: three games use them and two use bought ones, which leaves 18.
    // Otherwise fewer than 18 bought keys would reach the later event.
    EXPECT_EQ(event().getNumOfUserKeys(), 20 - 2);
    MiniGameRig::enter(2, month);
    EXPECT_EQ(event().getNumOfUserKeys(), 3 + 20 - 2) << "with the later event's free keys";
    EXPECT_EQ(MiniGameRig::points(), 1);
}

// Tournaments store their crowns with the same type as the mini games' points.
TEST(MetaGameSystemManager, KeepsPointsAndCrownsIfTheDateWasAheadForTwoEvents) {
    MiniGameRig game;
    const int64_t length = endTime() - event().config->getStartTime();
    FutureEventsManager& records = FutureEventsManager::getInstance();
    // Both values need the same type, or the list in the loop wouldn't compile.
    for (const int64_t later : {int64_t{0}, length}) {
        MiniGameRig::enter(1, later);
        event().increaseUserProgressForTrophy(7);
        const auto crowns = records.createFutureEvent(FutureEventTypes::trophyProgress);
        crowns->expiryTime = endTime();
        records.addFutureEvent(crowns);
    }
    MiniGameRig::enter(1, 2 * length);
    SignalManager::applicationDidEnterBackground();
    MiniGameRig::enter(1);
    EXPECT_EQ(MiniGameRig::points(), 7);
    // Two events with one record of points and one crown each make 4, so none may be merged or
    // dropped.
    EXPECT_EQ(records.getFutureEventsByType(FutureEventTypes::trophyProgress).size(), 4U);
}

// All records are written with each won pot, so a player who takes part in many events would wait ever longer.
TEST(MetaGameSystemManager, PastEventsLeaveFewRecords) {
    MiniGameRig game;
    const int64_t length = endTime() - event().config->getStartTime();
    const std::string file = FutureEventsManager::getInstance().getDataFilePath();
    int64_t sizeAfterTen = 0;
    for (int events = 1; events <= 20; ++events) {
        MiniGameRig::enter(1, events * length);
        event().increaseUserProgressForTrophy(7);
        event().increaseSingleKeyProgress(MiniGameRig::trophy, 20, endTime());
        if (events == 10)
            sizeAfterTen = engine::files::sizeOf(file);
    }
    // Ten more events may add 100 bytes, 10 for each, which is too little for a lasting record of
    // every event.
    EXPECT_LE(engine::files::sizeOf(file), sizeAfterTen + 100);
}

// The next event keeps its planned start, the old end of the prolonged one. It's published then, or at the new end.
TEST(MetaGameSystemManager, GivesFreeKeysAfterAProlongedEvent) {
    constexpr int64_t day = 86400;
    MiniGameRig game;
    const int64_t length = endTime() - event().config->getStartTime();
    int64_t later = 0;
    // The first age lies within the added day, when the prolonged event would still be running;
    // the second is 60 seconds after its new end.
    for (const int64_t age : {60L, day + 60}) {
        SCOPED_TRACE(age);
        MiniGameRig::enter(1, later, day);
        // Uses up the old event's free keys, so the 3 expected below can only be new ones.
        event().addOrDeductUserKeys(MiniGameRig::trophy, -3, endTime());
        event().increaseUserProgressForTrophy(7);
        later += length;
        MiniGameRig::enter(2, later, 0, age);
        EXPECT_EQ(event().getNumOfUserKeys(), 3);
        EXPECT_EQ(MiniGameRig::points(), 0);
    }
}

TEST(MetaGameSystemManager, ReturnsTheKeyOnceIfTheAppIsKilledInAGame) {
    engine::testing::startTest();
    const auto begin = [](int64_t keys) {
        MiniGameRig::allowPrizes();
        MiniGameRig::enter(1);
        EXPECT_EQ(event().getNumOfUserKeys(), keys);
        event().takeKeyForGame();
        EXPECT_EQ(event().getNumOfUserKeys(), keys - 1);
    };
    // The first run ends with 2 keys, and the second gets the lost one back, so it starts with 3.
    // A key that was returned once isn't returned again, so the third starts with 2. It loses a
    // key of its own, which the run below gets back.
    for (const int64_t keys : {3, 3, 2})
        inEarlierRun([&] { begin(keys); });
    begin(2);
    event().creditGame(0, {}, POKER_GAME);
    MiniGameRig::enter(1);
    EXPECT_EQ(event().getNumOfUserKeys(), 1) << "the key of a finished game must not be returned";
}

TEST(MetaGameSystemManager, WinsOneTrophyWithAFullBar) {
    MiniGameRig game;
    event().config->trophyPointsForTrophy = 1000;
    event().increaseUserProgressForTrophy(900);
    EXPECT_EQ(MiniGameRig::points(), 900);
    // 900 + 250 = 1150 passes 1000 and wins one trophy; the 150 above it are not carried over.
    event().increaseUserProgressForTrophy(250);
    EXPECT_EQ(MiniGameRig::points(), 0) << "the remaining points must be discarded";
    EXPECT_EQ(event().getNumOfTrophiesWon(MiniGameRig::me, MiniGameRig::trophy), 1);
    event().increaseUserProgressForTrophy(0);
    EXPECT_EQ(MiniGameRig::points(), 0);

    // The server reports more trophies than the app has counted.
    event().setNumOfTrophiesWonInPreferences(MiniGameRig::trophy, 2);
    // A reported number replaces the stored one instead of being added to it: 3, and the trophy
    // won by the next 1000 points makes 4.
    event().setNumOfTrophiesWonInPreferences(MiniGameRig::trophy, 3);
    event().increaseUserProgressForTrophy(1000);
    EXPECT_EQ(event().getNumOfTrophiesWonFromPreferences(MiniGameRig::trophy), 4);
}

TEST(MetaGameSystemManager, DeliversPurchasesToExcludedPlayersToo) {
    MiniGameRig game;
    const int64_t before = MiniGameRig::chips();
    // The player's chips now exclude them from the event.
    event().config->maxCurrency0 = 1;
    game.sell("v2_meta_game_system_keys_2");
    game.advance(0.1);
    event().config->maxCurrency0 = -1;
    EXPECT_EQ(event().getNumOfUserKeys(), 3 + 8);
    EXPECT_EQ(MiniGameRig::chips(), before + 100'000);

    game.sell("v2_meta_game_poker_blitz_extra_time");
    game.advance(0.1);
    EXPECT_TRUE(event().takeExtraTime());
    EXPECT_FALSE(event().takeExtraTime()) << "one for each payment";
}

TEST(MetaGameSystemManager, KeysPaidTooLateAreKeptForTheNextEvent) {
    MiniGameRig game;
    const int64_t before = MiniGameRig::chips();
    // With 299 seconds left, the keys are held back, but the chips of the same purchase are paid
    // at once.
    MiniGameRig::setServerTime(endTime() - 299);
    game.sell("v2_meta_game_system_keys_2");
    game.advance(0.1);
    EXPECT_EQ(MiniGameRig::chips(), before + 100'000);
    EXPECT_EQ(game.toasts(), std::vector<std::string>{"Your keys are for the next event."});
    // The configuration of the old event is read again.
    event().parseCDNConfigJsonFile();
    engine::testing::step();
    EXPECT_EQ(event().getNumOfUserKeys(), 3);

    // The keys are added only once, in addition to the free ones.
    for (int reading = 0; reading < 2; ++reading) {
        // The first pass adds the 8 held keys to the 3 free ones; the second must find 11 again,
        // not 19.
        MiniGameRig::enter(2);
        EXPECT_EQ(event().getNumOfUserKeys(), 3 + 8);
    }
}

TEST(MetaGameSystemManager, OffersTheNextLevelAfterEachPurchase) {
    MiniGameRig game;
    const auto offered = [] {
        const InAppItemV2* item = event().getCurrentInAppItem();
        return item ? item->getProductId() : "";
    };
    EXPECT_EQ(offered(), "");
    for (int32_t id = 1; id <= 3; ++id) {
        auto level = std::make_shared<MetaGamePurchaseLevel>();
        level->id = id;
        level->productId = "v2_meta_game_system_keys_" + std::to_string(id);
        event().config->metaGamePurchaseLevels.push_back(level);
    }
    EXPECT_EQ(offered(), "v2_meta_game_system_keys_1");
    // The offer follows the product that was bought, not the one on offer, so level 3 comes after
    // level 2. The last level stays on offer, and a product outside the list leads back to the
    // first.
    SignalManager::onPurchaseSuccess("v2_meta_game_system_keys_2");
    EXPECT_EQ(offered(), "v2_meta_game_system_keys_3");
    SignalManager::onPurchaseSuccess("v2_meta_game_system_keys_3");
    EXPECT_EQ(offered(), "v2_meta_game_system_keys_3");
    SignalManager::onPurchaseSuccess("another");
    EXPECT_EQ(offered(), "v2_meta_game_system_keys_1");
}
