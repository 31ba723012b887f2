/*
 * Checks how pots become points, how the player moves from place to place and when rewards are
 * paid, without opening the map. A test publishes a tour as JSON for a local backend, starts the
 * app with play(), wins pots or moves the server's clock, and compares the current records with
 * triples of place, points and state. In these, state 5 is an open place, 10 a completed one whose
 * reward waits, and 20 a collected one. Tests about restarts put earlier sessions into
 * inEarlierRun(), after which only what was saved or reached the backend counts.
 */
#include "Classes/world_tour/SagaMapConfig.h"
#include "Classes/world_tour/SagaMapLocationInfo.h"
#include "Classes/world_tour/SagaMapManager.h"
#include "Classes/world_tour/UserSagaMapLocationInfo.h"
#include "Classes/world_tour/UserSagaMapLocationManager.h"
#include "app_core/content/GenericFeatureConfigManager.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/events/FutureEventsManager.h"
#include "app_core/http/RestGet.h"
#include "app_core/text/Utils.h"
#include "engine/store/Store.h"
#include "tests/EarlierRun.h"
#include "tests/PlayerAtScreen.h"
#include "tests/app_core/account/PlayerStory.h"
#include "tests/world_tour/TestTour.h"

#include <gtest/gtest.h>

using enum ESagaMapUserLocationState;

namespace {

// A fixed server time in seconds. Starts and ends of events are given relative to it, so the real
// clock doesn't matter.
constexpr int64_t now = 1'700'000'000;
// Part of the request path, so its spelling must match what the app requests. Otherwise
// breakNext() and hold() would affect no request.
constexpr const char* updates = "updateUserSagmapLocationPoints";

// A player with a local backend, and with a tour that the test defines.
class WorldTourProgress : public PlayerStory {
protected:
    WorldTourProgress() { content = engine::files::writablePath() + "content"; }

    // Replaces the tour on the backend only; a running app learns of it through fetchTour(). The
    // config gives the server's time in milliseconds, hence now * 1000.
    void publish(const std::vector<TestPlace>& places) const {
        engine::files::writeText(content + "/appconfig.json",
                                 R"({"server_unix_timestamp":")" + std::to_string(now * 1000) + "\"}");
        engine::files::writeText(content + "/features/SAGA_MAP.json", TestTour{.places = places}.json());
    }
    void play(const std::vector<TestPlace>& places) {
        // The directory must exist before publish() writes into it.
        engine::files::makeDirectory(content + "/features");
        publish(places);
        // The edition with a tour. The last test switches to 7, which has none.
        AppConfig::Ins().app_id = 6;
        // The results aren't needed: the calls make sure that both managers exist before the app
        // is launched.
        SagaMapManager::getInstance();
        UserSagaMapLocationManager::getInstance();
        launch();
        fetchTour();
    }
    static void fetchTour() {
        GenericFeatureConfigManager::getInstance().fetchFeatureConfig(EAppFeature::SAGA_MAP);
        settle();
        // The first call handles the tour's arrival, the second one the work that this has set
        // off.
        settle();
    }
    // Moves the clock and has the states updated at once, but doesn't fetch the tour again.
    void goOnAt(int64_t second) {
        PlayerAtScreen::setServerTime(second);
        player().checkAndUpdateAllUserLocationStates();
        settle();
    }

    static SagaMapManager& tour() { return SagaMapManager::getInstance(); }
    static UserSagaMapLocationManager& player() { return UserSagaMapLocationManager::getInstance(); }
    static int64_t chips() { return UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN); }
    static void win(int64_t location, int64_t pot) {
        // onPotWin() gets no place, so the one to be credited must be set first.
        tour().currentLocationId = location;
        tour().onPotWin(pot);
    }
    std::string updatePath() const {
        return "/usersagamap/" + std::to_string(UserDetailManager::localUserId()) + "/" + updates;
    }
    // Returns the place, points and state of a record, or -1 for each if there is none.
    static std::tuple<int64_t, int64_t, int> place(const UserSagaMapLocationManager::RecordPtr& record) {
        return record ? std::tuple{record->locationId, record->pointsCollected, static_cast<int>(record->progressState)}
                      : std::tuple{int64_t{-1}, int64_t{-1}, -1};
    }
    static std::tuple<int64_t, int64_t, int> onPath() { return place(player().getCurrentPathLocation()); }
    static std::tuple<int64_t, int64_t, int> atEvent() { return place(player().getCurrentEventLocation()); }
    // Returns a record as the server sends it. A server may keep one for each place, also for those that are no longer
    // part of the tour.
    static std::string record(int place, int type, int points, int64_t end, int state = 5) {
        // The place also serves as the record's own id, which keeps ids distinct within a
        // response. Type 0 is the path and 1 an event, and an apply time of 0 means that no extra
        // time was used.
        return Utils::string_format(
            R"({"userSagaMapLocationInfoId":%d,"userId":1,"locationId":%d,"locationType":%d,"pointsCollected":%d,)"
            R"("endTime":%ld,"progressState":%d,"packExtensionApplyTime":0})",
            place, place, type, points, end, state);
    }
};

using Place = std::tuple<int64_t, int64_t, int>;

TEST_F(WorldTourProgress, ContinuesAtTheNextPlace) {
    // One entry for each signal: the points before the win, the points gained and the place.
    std::vector<std::array<int64_t, 3>> gains;
    const ScopedConnection table = SignalManager::showTravelPointGainAnimSignal.connect(
        [&](int64_t, int64_t before, int64_t gained, int64_t at) { gains.push_back({before, gained, at}); });
    play({{.id = 0}, {.id = 4}, {.id = 5, .release = "COMING_SOON"}});
    EXPECT_EQ(onPath(), Place(0, 0, 5));

    // Neither a pot won outside the tour nor an empty one may send a signal.
    win(-1, 500);
    win(0, 0);
    EXPECT_EQ(gains.size(), 0u);
    // 500 chips give 5 points. The pot of 5000 is worth more than the place still needs, so it
    // only fills the remaining 5 of 10. The third win gains 0 but is still signalled.
    win(0, 500);
    win(0, 5000);
    EXPECT_EQ(onPath(), Place(0, 10, 10));
    win(0, 500);
    EXPECT_EQ(gains, (std::vector<std::array<int64_t, 3>>{{0, 5, 0}, {5, 5, 0}, {10, 0, 0}}));
    EXPECT_TRUE(tour().isDashboardTileNotifVisible());

    // Two quick taps pay only once.
    const int64_t before = chips();
    tour().claimRewards(0, true);
    tour().claimRewards(0, true);
    EXPECT_EQ(chips(), before + 500);
    // Collecting the reward is what moves the player on. Completing place 0 alone left the record
    // there, in state 10.
    EXPECT_EQ(onPath(), Place(4, 0, 5));
    EXPECT_TRUE(player().isUserLocationComplete(0));
    EXPECT_FALSE(player().isUserLocationComplete(4));

    win(4, 5000);
    tour().claimRewards(4, true);
    // The second reward of 500 chips is paid although there is no released place to go to. The
    // record then stays at place 4 in state 20.
    EXPECT_EQ(chips(), before + 1000);
    EXPECT_EQ(onPath(), Place(4, 10, 20)) << "the next place hasn't been released yet";
    settle();

    // As soon as the next place is released, the player continues there.
    publish({{.id = 0}, {.id = 4}, {.id = 5}});
    fetchTour();
    EXPECT_EQ(onPath(), Place(5, 0, 5));
}

TEST_F(WorldTourProgress, ARewardIsPaidOnceIfTheAppIsKilled) {
    const std::vector<TestPlace> places{{.id = 0}, {.id = 1}};
    inEarlierRun([&] {
        play(places);
        win(0, 5000);
        settle();
        // The app is killed while the reward is being paid, so nothing is saved.
        const ScopedConnection balance =
            SignalManager::currencyBalanceChangedSignal.connect([this](auto&&...) { _exit(HasFailure()); });
        tour().claimRewards(0, true);
        // Reached only if the balance didn't change, because the handler above ends the run
        // otherwise.
        ADD_FAILURE() << "nothing was credited";
    });
    int64_t before = 0;
    inEarlierRun([&] {
        play(places);
        // The payment was cut off before it was saved, so the reward must still be waiting.
        EXPECT_EQ(onPath(), Place(0, 10, 10));
        // This time everything is saved, but the server doesn't receive it.
        backend->breakNext(updatePath());
        backend->breakNext(updatePath());
        before = chips();
        tour().claimRewards(0, true);
        EXPECT_EQ(chips(), before + 500);
        // A file carries the balance over to the last run, as variables changed in an earlier run
        // don't reach it.
        engine::files::writeText("chips", std::to_string(chips()));
    });
    play(places);
    EXPECT_EQ(std::to_string(chips()), engine::files::readText("chips"));
    // The saved state must win over the server's older one. If the app went by the server, it
    // would offer the reward of place 0 again.
    EXPECT_EQ(onPath(), Place(1, 0, 5));
}

TEST_F(WorldTourProgress, PointsThatTheServerMissedAreSentAgain) {
    // The event needs 100 points, so the 5 from one pot leave it open, just like place 0 with 5 of
    // 10.
    const std::vector<TestPlace> places{
        {.id = 0}, {.id = 9, .required = 100, .isEvent = true, .start = now - 50, .end = now + 1000, .grace = 100}};
    inEarlierRun([&] {
        play(places);
        for (const int64_t id : {0, 9}) {
            // Set before the win, because the win itself sends the points.
            backend->breakNext(updatePath());
            win(id, 500);
            settle();
        }
    });
    // The second run reports the points to the server, and the third gets them from there.
    inEarlierRun([&] {
        play(places);
        EXPECT_EQ(onPath(), Place(0, 5, 5));
        EXPECT_EQ(atEvent(), Place(9, 5, 5));
        // The points must have reached the server before the local data is wiped. From then on,
        // the server has the only copy.
        settle();
        engine::store().wipe();
    });
    play(places);
    EXPECT_EQ(onPath(), Place(0, 5, 5));
    EXPECT_EQ(atEvent(), Place(9, 5, 5));
}

// Old versions saved only the last place whose reward was collected.
TEST_F(WorldTourProgress, ContinuesWithDataFromOlderVersions) {
    const std::vector<TestPlace> places{{.id = 0}, {.id = 1}};
    inEarlierRun([&] {
        play(places);
        win(0, 500);
        settle();
        // Leaves the data as an old version would. Place 0 has only 5 of 10 points, but the saved
        // id alone must count as collected, so the player goes on at place 1.
        GameUserPreferences::Inst().setInt64ForKey("SAGAMAP_REWARD_COLLECTED_FOR_LOC_ID", 0);
    });
    play(places);
    EXPECT_EQ(onPath(), Place(1, 0, 5));
}

TEST_F(WorldTourProgress, ALateResponseRemovesNoPoints) {
    play({{.id = 0}, {.id = 9, .required = 100, .isEvent = true, .start = now - 50, .end = now + 1000, .grace = 100}});
    EXPECT_EQ(atEvent(), Place(9, 0, 5));
    // The response to the first win is held back while the second one adds points. When it
    // arrives, it knows less than the app, and the 10 points must stay.
    backend->hold(updatePath());
    win(9, 500);
    win(9, 500);
    backend->letGo(updatePath());
    settle();
    EXPECT_EQ(atEvent(), Place(9, 10, 5));
    // The id comes from the server, so a positive one shows that the response was used and not
    // simply dropped.
    EXPECT_GT(player().getCurrentEventLocation()->userSagaMapLocationInfoId, 0);
}

TEST_F(WorldTourProgress, ARemovedPlaceDoesNotReplaceTheCurrentOne) {
    play({{.id = 0}, {.id = 1}, {.id = 9, .required = 100, .isEvent = true, .start = now - 50, .end = now + 1000}});
    // Places 77 and 8 aren't in the tour. Each comes after the valid record of its type, so simply
    // keeping the last record of a type would pick the wrong one.
    const std::string all = "[" + record(1, 0, 4, now + 1000) + "," + record(77, 0, 3, now + 1000) + "," +
                            record(9, 1, 40, now + 1000) + "," + record(8, 1, 12, now + 1000) + "]";
    // Without local records, the refresh below has to ask the server.
    player().forgetPlayer();
    answer("getAllUserSagmap", all);
    player().refreshUserSagaMapLocationsFromServerIfNeeded();
    settle();
    EXPECT_EQ(onPath(), Place(1, 4, 5));
    EXPECT_EQ(atEvent(), Place(9, 40, 5));
}

// The player has collected the reward of the latest event on another phone.
TEST_F(WorldTourProgress, ARewardOfARemovedEventIsNotPaidAgain) {
    play({{.id = 0}, {.id = 9, .isEvent = true, .start = now - 50, .end = now + 100, .grace = 100}});
    // On this phone the event is completed, but its reward hasn't been collected.
    win(9, 5000);
    settle();
    publish({{.id = 0}});
    fetchTour();
    const int64_t before = chips();
    player().forgetPlayer();
    // The server knows better: state 20 says that the rewards of both events have been collected.
    // The event is gone from the tour, so only these records can tell.
    answer("getAllUserSagmap", "[" + record(8, 1, 10, now - 900, 20) + "," + record(9, 1, 10, now + 100, 20) + "]");
    // The event's grace period ended at now + 200. From then on, an uncollected reward is paid
    // without a tap, which must not happen here.
    PlayerAtScreen::setServerTime(now + 300);
    player().refreshUserSagaMapLocationsFromServerIfNeeded();
    settle();
    EXPECT_EQ(chips(), before);
}

TEST_F(WorldTourProgress, EventAndPathHaveSeparateRecords) {
    play({{.id = 0}, {.id = 9, .isEvent = true, .start = now - 50, .end = now + 100, .grace = 100}});
    // With -1 as the id of each record, as before the server has assigned one, ids can't tell
    // event and path apart. The extension must still reach only the event.
    for (const auto& record : player().getAllUserLocations())
        record->userSagaMapLocationInfoId = -1;
    player().addExtensionPack(9);
    EXPECT_EQ(onPath(), Place(0, 0, 5));
    EXPECT_GT(player().getCurrentEventLocation()->packExtensionApplyTime, 0);
}

TEST_F(WorldTourProgress, EventsFollowOneAnother) {
    // Both events are running at the start, but there is only one current event. The one that
    // began first, 9, has its turn.
    const TestPlace first{.id = 9, .isEvent = true, .start = now - 50, .end = now + 100, .grace = 100};
    const TestPlace second{.id = 10, .isEvent = true, .start = now - 40, .end = now + 500, .grace = 100};
    play({first, second});
    EXPECT_EQ(atEvent(), Place(9, 0, 5));
    win(9, 500);
    // The server extends the event, so nothing happens at its original end.
    TestPlace longer = first;
    longer.end = now + 300;
    publish({longer, second});
    fetchTour();
    // Past the original end and its grace period, now + 100 + 100, but before the new end at now +
    // 300.
    goOnAt(now + 250);
    EXPECT_EQ(atEvent(), Place(9, 5, 5));

    // The participation prize is paid once per event.
    goOnAt(now + 360);
    const int64_t before = chips();
    EXPECT_EQ(tour().getEventLocationState(tour().getLocation(9)), EventLocationNodeState::COLLECT_PARTICIPATION_PRIZE);
    tour().claimRewards(9, false);
    tour().claimRewards(9, false);
    EXPECT_EQ(chips(), before + 70);
    EXPECT_EQ(std::get<2>(atEvent()), 20);
    // The grace period of event 9 ended at now + 400, while event 10 runs until now + 500 and can
    // take over.
    goOnAt(now + 450);
    EXPECT_EQ(atEvent(), Place(10, 0, 5));

    // The same place gets a later event. The old record, already in state 20, must not block it or
    // lend it points.
    TestPlace again = first;
    again.start = now + 1000;
    again.end = now + 2000;
    publish({again});
    fetchTour();
    goOnAt(now + 1100);
    EXPECT_EQ(atEvent(), Place(9, 0, 5));
    win(9, 5000);
    tour().claimRewards(9, true);
    // 70 for taking part in the first event and 500 for completing this one.
    EXPECT_EQ(chips(), before + 570);

    // The clock is far ahead during one run of the app. The points won in that run count for the current event, and the
    // next one starts as usual.
    const auto runFrom = [&](int64_t start) {
        again.start = start;
        again.end = start + 1000;
        publish({again});
        fetchTour();
        goOnAt(start + 100);
        return atEvent();
    };
    EXPECT_EQ(runFrom(now + 90'000), Place(9, 0, 5));
    win(9, 500);
    // The clock goes back from about now + 90'100 to now + 3100. The record's end then lies far in
    // the future, but its 5 points are kept for the current event, and the event after that starts
    // with 0.
    EXPECT_EQ(runFrom(now + 3000), Place(9, 5, 5));
    EXPECT_EQ(runFrom(now + 5000), Place(9, 0, 5));
}

TEST_F(WorldTourProgress, AnUncollectedEventRewardIsPaidOnceAfterTheGracePeriod) {
    // Changed in both rounds, so the second one continues with the times that the first has left.
    TestPlace event{.id = 9, .isEvent = true, .start = now - 50, .end = now + 100, .grace = 100};
    play({event});
    // The reward can be paid by a tap or by the update after the grace period. Each goes first
    // once, and the other must then pay nothing.
    for (const bool isTappedFirst : {true, false}) {
        SCOPED_TRACE(isTappedFirst);
        win(9, 5000);
        const int64_t before = chips();
        // The server prolongs the event after its grace period.
        PlayerAtScreen::setServerTime(event.end + 150);
        event.end += 200;
        publish({event});
        fetchTour();
        EXPECT_EQ(chips(), before);

        // The popup with the reward has been open since then.
        PlayerAtScreen::setServerTime(event.end + 101);
        if (!isTappedFirst)
            player().checkAndUpdateAllUserLocationStates();
        tour().claimRewards(9, true);
        player().checkAndUpdateAllUserLocationStates();
        EXPECT_EQ(chips(), before + 500);

        // Another event begins at the same place.
        event.start = event.end + 200;
        event.end = event.start + 100;
        publish({event});
        PlayerAtScreen::setServerTime(event.start + 1);
        fetchTour();
        EXPECT_EQ(atEvent(), Place(9, 0, 5));
        // A late tap in the old popup meets the new event at the same place, which has no points
        // yet, so it must not pay.
        tour().claimRewards(9, true);
        EXPECT_EQ(chips(), before + 500);
    }
}

TEST_F(WorldTourProgress, ARewardThatWasCollectedOnAnotherPhoneIsNotPaidAgain) {
    play({{.id = 9, .isEvent = true, .start = now - 50, .end = now + 100, .grace = 100}});
    win(9, 5000);
    settle();
    const int64_t before = chips();
    // Plays the other phone: the request goes straight to the backend, so this app's own record
    // still says that the reward is waiting.
    URLParams collected;
    for (const auto& [name, value] : std::map<std::string, int64_t>{{"locationId", 9},
                                                                    {"locationType", 1},
                                                                    {"finalPoints", 10},
                                                                    {"finalState", 20},
                                                                    {"endTime", now + 100},
                                                                    {"packExtensionApplyTime", 0}})
        collected.addParam(name, std::to_string(value));
    restGet("collect", updatePath(), collected, [](const auto&, bool) {});
    settle();

    // The next day, the app is started again.
    player().forgetPlayer();
    // Event 9 and its grace period ended at now + 200, so its reward would be due now if the
    // server's state were ignored. Event 10 has been running since now + 250.
    PlayerAtScreen::setServerTime(now + 300);
    publish({{.id = 10, .isEvent = true, .start = now + 250, .end = now + 400, .grace = 100}});
    fetchTour();
    EXPECT_EQ(atEvent(), Place(10, 0, 5));
    EXPECT_EQ(chips(), before);
}

TEST_F(WorldTourProgress, PaidTimeIsUsedOnce) {
    // Counts the notices that tell the player about bought time that hasn't been used yet.
    const auto noticesOfWaitingTime = [] {
        return FutureEventsManager::getInstance().getFutureEventsByType(FutureEventTypes::worldTourTimeWaits).size();
    };
    const std::vector<TestPlace> places{{.id = 9, .isEvent = true, .start = now - 50, .end = now + 100, .grace = 100}};
    inEarlierRun([&] {
        play(places);
        // The purchase is reported before the event needs it, and then the app is killed.
        SignalManager::onSagamapTimeExtensionPackSuccess();
        // The event still runs, so the bought time waits instead of being used up.
        EXPECT_EQ(player().getCurrentEventLocation()->packExtensionApplyTime, 0);
        EXPECT_EQ(noticesOfWaitingTime(), 1);
    });
    play(places);
    // 10 seconds after the end, the saved purchase is applied, and the extension counts from this
    // moment.
    goOnAt(now + 110);
    EXPECT_EQ(player().getCurrentEventLocation()->packExtensionApplyTime, now + 110);
    EXPECT_EQ(tour().getEventLocationState(tour().getLocation(9)), EventLocationNodeState::UNLOCKED);
    // The time is passed in milliseconds and the result is in seconds. The extension lasts 40
    // seconds from now + 110, so at now + 120 there are 30 left.
    EXPECT_EQ(tour().getRemainingTimeToShow(tour().getLocation(9), (now + 120) * 1000), 30);
    EXPECT_EQ(noticesOfWaitingTime(), 1) << "the player is notified only once for each purchase";

    // The extension is used up, so the next event doesn't get one.
    const TestPlace next{.id = 10, .isEvent = true, .start = now + 300, .end = now + 400, .grace = 100};
    publish({next});
    fetchTour();
    goOnAt(now + 350);
    // 10 seconds after the end of event 10, the same situation in which event 9 got its extension.
    // The purchase is spent, so the apply time must stay 0.
    goOnAt(now + 410);
    EXPECT_EQ(atEvent(), Place(10, 0, 5));
    EXPECT_EQ(player().getCurrentEventLocation()->packExtensionApplyTime, 0);
}

TEST_F(WorldTourProgress, AnotherPlayerStartsFromScratch) {
    play({{.id = 0}, {.id = 1}});
    win(0, 500);
    settle();
    // With -1 as the first id, no earlier player is replaced, and the points stay. With 4711 there
    // is one, so the records go, and onPath() returns -1 three times.
    SignalManager::onUserCreateOnServer(-1, UserDetailManager::localUserId(), true);
    EXPECT_EQ(onPath(), Place(0, 5, 5));
    SignalManager::onUserCreateOnServer(4711, UserDetailManager::localUserId(), true);
    EXPECT_EQ(onPath(), Place(-1, -1, -1));
}

TEST_F(WorldTourProgress, StateOfAnEventDependsOnTimeAndPoints) {
    // Read from the same JSON form that the backend serves, so that the state of a location can be
    // asked for directly.
    const auto location = [] {
        rapidjson::Document document;
        document.Parse(TestPlace{.id = 9, .isEvent = true, .start = now, .end = now + 100, .grace = 100}.json());
        return SagaMapLocationInfo::createFromJsonObject(document);
    }();
    play({{.id = 9, .isEvent = true, .start = now, .end = now + 100, .grace = 100}});
    using enum EventLocationNodeState;
    // Times are seconds after the start; the event ends at 100 and its grace period at 200. Both
    // enums have LOCKED and UNLOCKED, so these are written with their type. Halfway through the
    // grace period, at 150, the offer of more time is over: 3 points still earn the participation
    // prize, 2 don't.
    const struct {
        int64_t second;
        ESagaMapUserLocationState state;
        int64_t points;
        // When the extension was applied, or 0 for none. It lasts 40 seconds, so one from 100 runs
        // out at 140, but not beyond the grace period: one from 180 ends at 200, which leaves 10
        // seconds at 190.
        int64_t extended;
        EventLocationNodeState shown;
        int64_t countdown;
    } cases[] = {
        {0, ESagaMapUserLocationState::UNLOCKED, 2, 0, NOT_VIISBLE, 0},
        {1, ESagaMapUserLocationState::UNLOCKED, 2, 0, EventLocationNodeState::UNLOCKED, 99},
        {99, COMPLETE_REWARD_NOT_COLLECTED, 10, 0, COLLECT_COMPLETION_PRIZE, 1},
        {99, COMPLETE_REWARD_COLLECTED, 10, 0, PRIZE_COLLECTED, 1},
        {99, ESagaMapUserLocationState::LOCKED, 0, 0, NOT_VIISBLE, 1},
        {100, ESagaMapUserLocationState::LOCKED, 0, 0, EventLocationNodeState::LOCKED, 0},
        {100, ESagaMapUserLocationState::UNLOCKED, 2, 0, ADD_TIME, 0},
        {100, COMPLETE_REWARD_NOT_COLLECTED, 10, 0, COLLECT_COMPLETION_PRIZE, 0},
        {150, ESagaMapUserLocationState::UNLOCKED, 2, 0, NOT_VIISBLE, 0},
        {150, ESagaMapUserLocationState::UNLOCKED, 3, 0, COLLECT_PARTICIPATION_PRIZE, 0},
        {139, ESagaMapUserLocationState::UNLOCKED, 3, 100, EventLocationNodeState::UNLOCKED, 1},
        {140, ESagaMapUserLocationState::UNLOCKED, 3, 100, COLLECT_PARTICIPATION_PRIZE, 0},
        {190, ESagaMapUserLocationState::UNLOCKED, 3, 180, EventLocationNodeState::UNLOCKED, 10},
        {200, COMPLETE_REWARD_NOT_COLLECTED, 10, 0, NOT_VIISBLE, 0},
    };
    for (const auto& [second, state, points, extended, shown, countdown] : cases) {
        SCOPED_TRACE(testing::Message() << second << ", " << static_cast<int>(state) << ", " << points);
        PlayerAtScreen::setServerTime(now + second);
        // A new record replaces that of the case before, so the cases don't depend on one another.
        // Its end equals the event's, which ties it to this event.
        player().setUserLocation(std::make_shared<UserSagaMapLocationInfo>(1, 1, 9, ESagaMapLocationType::EVENT, points,
                                                                           now + 100, state,
                                                                           extended ? now + extended : 0),
                                 false);
        EXPECT_EQ(tour().getEventLocationState(location), shown);
        EXPECT_EQ(tour().getRemainingTimeToShow(location, (now + second) * 1000), countdown);
    }
}

TEST_F(WorldTourProgress, AnEditionWithoutATourDoesNotWaitForIt) {
    play({{.id = 0}});
    EXPECT_TRUE(tour().sanityCheck());
    // The edition changes after a launch with a tour, so data from before must not make the check
    // succeed.
    AppConfig::Ins().app_id = 7;
    player().forgetPlayer();
    EXPECT_FALSE(tour().sanityCheck());
    tour().checkAndGetUserDataFromServer();
    // No tour data will come for this edition, and the loading screen must not wait for it.
    EXPECT_TRUE(tour().loadingScreenCanProceed());
}

} // namespace
