/*
 * Plays the world tour as a user would: it opens the map, taps, drags and collects, and compares
 * nodes, texts, toasts and balances with what the player's state calls for. A test usually gives a
 * place its state with be(), opens the map with openMap() and then lets time pass with advance(),
 * because popups, toasts and animations need frames before they can be checked. Later tests leave
 * the map and cover the inbox invitation and the lobby tile, whose look and behaviour follow from
 * the same state. Loops reuse one rig, so they set or clear what the round before has left behind.
 */
#include "Classes/world_tour/SagaMapUIUtils.h"
#include "app_core/events/SignalManager.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/LoadingBar.h"
#include "tests/world_tour/TourRig.h"

using enum ESagaMapUserLocationState;

namespace {

// In seconds, like the times of events: 7 * 86'400 = 604'800.
constexpr int64_t week = 7 * 86'400;

// Returns the texts of the visible toasts.
std::vector<std::string> toasts() {
    // Toasts have a layer of their own, so a text on the map or in a popup can't be mistaken for
    // one.
    return PlayerAtScreen::textsOn(SceneManager::getInst()->getToastLayer());
}

// Calls the map's click handler directly, so touch handling plays no part; the tests about
// dragging send real touches instead. A failed ASSERT_TRUE leaves only this helper, and the
// calling test goes on.
void tapPlace(WorldTourPopup& map, int64_t id) {
    auto* button = ZvUI::find<engine::Button>(map.getLocNodeLowFromMap(id), "button");
    ASSERT_TRUE(button);
    map.clickOnLocation(button);
}

TEST(WorldTourPopup, UpdatesOnlyPlacesThatHaveChanged) {
    TourRig rig;
    rig.be(1, UNLOCKED, 5);
    rig.be(rig.event()->locationId, UNLOCKED, 30);
    const auto map = rig.openMap();
    ASSERT_TRUE(map);
    // The lock's animation has to end first, because the place is checked for being visible.
    rig.advance(6);
    // The references keep the old nodes alive. Without them, a new node could get the address of a
    // freed one, and the pointer comparisons below would prove nothing.
    const engine::RefPtr<engine::Node> city = map->getLocNodeLowFromMap(1);
    const engine::RefPtr<engine::Node> event = map->getLocNodeLowFromMap(rig.event()->locationId);
    ASSERT_TRUE(city && event);
    EXPECT_TRUE(city->visible()) << "the animation of its lock must have ended";
    // Only place 1 was given a state. Its neighbours follow from it: place 0 counts as collected
    // and place 2 as locked.
    EXPECT_EQ(map->getLocNodeLowFromMap(0)->name(), "COMPLETE_REWARD_COLLECTED");
    EXPECT_EQ(map->getLocNodeLowFromMap(2)->name(), "LOCKED");
    EXPECT_EQ(rig.textsOn(map->getLocNodeHighFromMap(1)), (std::vector<std::string>{"New York", "5/60"}));

    // Nothing has changed since the map was opened, so the refresh must keep the same node.
    map->refreshPathAndNodes();
    EXPECT_EQ(map->getLocNodeLowFromMap(1), city.get());
    // The place has 5 of 60 points, so 60 more complete it. The map must then replace this node
    // without a call of refreshPathAndNodes(), and leave the event's node alone.
    rig.player().addPointsForLocation(1, 60);
    rig.player().checkAndUpdateAllUserLocationStates();
    EXPECT_NE(map->getLocNodeLowFromMap(1), city.get());
    EXPECT_EQ(map->getLocNodeLowFromMap(1)->name(), "COMPLETE_REWARD_NOT_COLLECTED");
    EXPECT_EQ(map->getLocNodeLowFromMap(rig.event()->locationId), event.get());

    // After an event, its place stays on the map with the prize for taking part, until the grace period is over.
    rig.setServerTime(rig.event()->endTime + 1);
    map->refreshPathAndNodes();
    EXPECT_TRUE(map->getLocNodeLowFromMap(rig.event()->locationId));
    // One second after the grace period, the refresh must remove the place.
    rig.setServerTime(rig.event()->endTime + rig.event()->gracePeriodAfterEventEnd + 1);
    map->refreshPathAndNodes();
    EXPECT_FALSE(map->getLocNodeLowFromMap(rig.event()->locationId));
}

TEST(WorldTourPopup, OpensAtThePlayersNextPlace) {
    TourRig rig;
    const int64_t event = rig.event()->locationId;
    // With one earlier opening, the map goes to path place 4, and with three to the event. The
    // place played last comes before that, and so does a reward waiting at place 4, unless the
    // event was played last.
    const struct {
        ESagaMapUserLocationState state;
        int openedBefore;
        // The place where the player played last, or -1 for none.
        int64_t played;
        int64_t target;
    } cases[] = {{UNLOCKED, 1, -1, 4},
                 {UNLOCKED, 3, -1, event},
                 {UNLOCKED, 3, 4, 4},
                 {COMPLETE_REWARD_NOT_COLLECTED, 3, event, event},
                 {COMPLETE_REWARD_NOT_COLLECTED, 3, -1, 4}};
    for (const auto& [state, openedBefore, played, target] : cases) {
        SCOPED_TRACE(testing::Message() << static_cast<int>(state) << " " << openedBefore << " " << played);
        rig.be(4, state);
        rig.be(event, UNLOCKED);
        // The tour keeps both values from one round to the next. A leftover hasAutoZoomed would
        // make the result depend on the order of the cases.
        rig.tour().currentLocationId = played;
        rig.tour().hasAutoZoomed = false;
        const auto map = rig.openMap(openedBefore);
        rig.advance(2);
        const engine::Vec2 place = map->getLocNodeLowFromMap(target)->toWorld({0, 0});
        const engine::Size screen = AppConfig::Ins().screenSize;
        // The place needs to be near the centre of the screen, not exactly on it: less than 60
        // units away.
        EXPECT_LT(place.distance({screen.width / 2, screen.height / 2}), 60);
        // The map is closed and given time to go, so that the next round opens a new one.
        map->close(false);
        rig.advance(0.5);
    }
}

TEST(WorldTourPopup, SaysWhyAPlaceCannotBeOpened) {
    TourRig rig;
    rig.be(4, UNLOCKED);
    const auto map = rig.openMap();
    // Place 4 is the open one, so 3 lies behind the player and 5 ahead, while 9 hasn't been
    // released. Each of them answers with a different toast.
    for (const auto& [place, words] :
         {std::pair{3, "Cape Town: Location Complete"}, {5, "Paris: Location Locked"}, {9, "Tokyo: Coming Soon"}}) {
        tapPlace(*map, place);
        rig.advance(0.2);
        const auto texts = toasts();
        EXPECT_NE(std::ranges::find(texts, words), texts.end()) << words;
    }
    // The three taps have opened nothing, so the map is still the only popup.
    EXPECT_EQ(rig.popups(), 1);
    rig.setChips(100'000);
    tapPlace(*map, 4);
    EXPECT_EQ(rig.text("location_name"), "CAIRO");
    // be() was called without points, hence 0 of the 200 that this place needs.
    EXPECT_EQ(rig.text("points_progress"), "0/200");
}

TEST(WorldTourPopup, CanBeDraggedByAPlace) {
    TourRig rig;
    rig.be(4, UNLOCKED);
    const auto map = rig.openMap();
    rig.advance(2);
    auto* paris = ZvUI::find<engine::Button>(map->getLocNodeLowFromMap(5), "button");
    ASSERT_TRUE(paris);
    // A point on the button, in its own coordinates. Converting it again after the drag shows how
    // far the map has moved.
    const engine::Vec2 before = paris->toWorld({40, 44});
    const engine::Vec2 after = before + engine::Vec2{60, 0};
    engine::testing::press(0, before);
    engine::testing::move(0, after);
    engine::testing::lift(0, after);
    // Half of the finger's 60 units is enough, so the map may start to follow a little late.
    EXPECT_GT(paris->toWorld({40, 44}).x, before.x + 30);
    rig.advance(0.2);
    EXPECT_TRUE(toasts().empty()) << "a drag must not count as a tap";

    // The same button must react to a real tap. Otherwise the missing toast above could simply
    // mean that it never reacts.
    engine::testing::tap(paris);
    rig.advance(0.2);
    EXPECT_FALSE(toasts().empty());
}

TEST(WorldTourPopup, OpensAPlaceOnlyByATap) {
    TourRig rig;
    rig.be(4, UNLOCKED);
    const auto map = rig.openMap();
    rig.advance(2);
    auto* paris = ZvUI::find<engine::Button>(map->getLocNodeLowFromMap(5), "button");
    ASSERT_TRUE(paris);

    // Finger 0 stays on this point from press to lift. Judged by its own path alone it would be a
    // tap, so the map must take the second finger into account.
    const engine::Vec2 thumb = paris->toWorld({40, 44});
    engine::testing::press(0, thumb);
    engine::testing::press(1, thumb + engine::Vec2{200, 0});
    engine::testing::move(1, thumb + engine::Vec2{240, 0});
    engine::testing::lift(1, thumb + engine::Vec2{240, 0});
    engine::testing::lift(0, thumb);
    rig.advance(0.2);
    EXPECT_TRUE(toasts().empty()) << "the thumb rests on the place while another finger zooms";

    engine::testing::press(0, thumb);
    // A frame after each move gives the map a speed, so that it goes on gliding once the finger is
    // lifted.
    for (const float x : {30.f, 60.f, 90.f}) {
        engine::testing::move(0, thumb + engine::Vec2{x, 0});
        engine::testing::step();
    }
    engine::testing::lift(0, thumb + engine::Vec2{90, 0});
    engine::testing::step();
    // The first tap only stops the gliding map. The second one, on the map at rest, opens the
    // place.
    engine::testing::tap(paris);
    rig.advance(0.2);
    EXPECT_TRUE(toasts().empty()) << "the finger stops the gliding map";
    engine::testing::tap(paris);
    rig.advance(0.2);
    EXPECT_FALSE(toasts().empty());
}

// The other hand holds the phone, or has just zoomed.
TEST(WorldTourPopup, OpensAPlaceWhileAnotherFingerRestsOnTheMap) {
    TourRig rig;
    rig.be(4, UNLOCKED);
    const auto map = rig.openMap();
    rig.advance(2);
    auto* paris = ZvUI::find<engine::Button>(map->getLocNodeLowFromMap(5), "button");
    ASSERT_TRUE(paris);
    // Finger 1 goes down here, away from the place, and isn't lifted again in this test.
    const engine::Vec2 thumb{20, 20};
    engine::testing::press(1, thumb);
    engine::testing::press(0, {300, 300});
    // Both fingers move in one event, which makes this a zoom. Lifting finger 0 ends it while
    // finger 1 stays down.
    engine::testing::moveTogether({{0, {330, 300}}, {1, thumb + engine::Vec2{15, 0}}});
    engine::testing::step();
    engine::testing::lift(0, {330, 300});

    // Read only now, because the zoom may have moved the place.
    const engine::Vec2 place = paris->toWorld({40, 44});
    engine::testing::press(0, place);
    // The resting finger trembles by one unit in each direction, from {15, 0} to {16, 1}. That
    // must not turn the tap of finger 0 into another zoom.
    engine::testing::move(1, thumb + engine::Vec2{16, 1});
    engine::testing::step();
    engine::testing::lift(0, place);
    rig.advance(0.2);
    EXPECT_FALSE(toasts().empty());
}

TEST(WorldTourPopup, PaysTheRewardThatItShows) {
    TourRig rig;
    rig.be(0, COMPLETE_REWARD_NOT_COLLECTED, 30);
    rig.player().checkAndUpdateAllUserLocationStates();
    const auto map = rig.openMap();
    rig.advance(2);
    // Both balances are read before the popup opens, so a payment made by merely opening it would
    // be noticed too.
    const int64_t chips = rig.chips();
    const int64_t gems = rig.balance(ECurrency::GEMS);
    tapPlace(*map, 0);
    rig.advance(1);
    const auto texts = rig.popupTexts();
    EXPECT_NE(std::ranges::find(texts, "20,000 Chips"), texts.end());
    rig.tap("collect_btn");
    // The amount paid must be the one in the popup's text, 20,000 chips, with one gem on top.
    EXPECT_EQ(rig.chips(), chips + 20'000);
    EXPECT_EQ(rig.balance(ECurrency::GEMS), gems + 1);
    EXPECT_EQ(
        std::ranges::count(engine::testing::sounds(), "sounds/positive2.mp3", &engine::testing::PlayedSound::path), 1);
    EXPECT_TRUE(rig.shows("notif_parent")) << "the new postcard must be marked";

    // The way to the next city is animated, but only once.
    EXPECT_FALSE(map->getLocNodeLowFromMap(1)->visible());
    rig.advance(5);
    EXPECT_TRUE(map->getLocNodeLowFromMap(1)->visible());
    EXPECT_TRUE(map->getLocNodeLowFromMap(0)->visible());
    map->close(false);
    rig.advance(0.5);
    // No time passes after this opening, so the city must be there at once instead of being
    // animated again.
    EXPECT_TRUE(rig.openMap()->getLocNodeLowFromMap(1)->visible());
}

TEST(WorldTourPopup, SaysThatTheNextCityIsComingSoon) {
    TourRig rig;
    // Place 9 is Tokyo, which is coming soon, so the place before it is the last one that can be
    // completed.
    const int64_t last = rig.tour().getPreviousLocation(9);
    rig.be(last, COMPLETE_REWARD_NOT_COLLECTED, 1000);
    const auto map = rig.openMap();
    rig.advance(2);
    tapPlace(*map, last);
    rig.advance(1);
    rig.tap("collect_btn");
    rig.advance(0.2);
    const auto texts = toasts();
    EXPECT_NE(std::ranges::find(texts, "Tokyo: Coming Soon"), texts.end());
}

TEST(WorldTourPopup, PaysForTakingPartInAnEventOnce) {
    TourRig rig;
    const auto event = rig.event();
    rig.be(event->locationId, UNLOCKED, 40);
    // The event ended so long ago that the player can't buy more time for it.
    rig.setServerTime(event->endTime + 50'000);
    const auto map = rig.openMap();
    rig.advance(1);
    const int64_t chips = rig.chips();
    tapPlace(*map, event->locationId);
    rig.advance(1);
    EXPECT_EQ(rig.text("heading"), "THANK YOU FOR TAKING PART!");
    rig.tap("collect_btn");
    EXPECT_EQ(rig.chips(), chips + 20'000);
    rig.advance(1);
    tapPlace(*map, event->locationId);
    rig.advance(1);
    // The second tap opens no popup and pays nothing: only the map is left, and the chips stay as
    // they were.
    EXPECT_EQ(rig.popups(), 1);
    EXPECT_EQ(rig.chips(), chips + 20'000);
}

// The next event begins while the map is open, with a popup above it.
TEST(WorldTourPopup, ClosesWhatIsAboutAnEndedEvent) {
    TourRig rig;
    rig.setChips(100'000);
    const auto event = rig.event();
    const int64_t place = event->locationId;
    // An open place leads to a popup with "ok", a completed one to a popup with "collect_btn".
    // Both must go when their event ends.
    for (const auto& [state, button] : {std::pair{UNLOCKED, "ok"}, {COMPLETE_REWARD_NOT_COLLECTED, "collect_btn"}}) {
        // The round before has moved the event to another place, so this is undone. Its times stay
        // a week later.
        event->locationId = place;
        rig.be(place, state, 40);
        const auto map = rig.openMap();
        rig.advance(2);
        // The lobby still tries to download the event's package. Until that has failed, a tap only shows a toast.
        ASSERT_TRUE(engine::testing::stepUntil([&] { return !rig.tour().isLocationAssetDownloading(place); }));
        tapPlace(*map, place);
        rig.advance(1);
        EXPECT_TRUE(rig.shows(button));
        // A new place and times one week later turn the same object into the next event, and the
        // clock is set to an hour after its start.
        event->locationId = place + 1;
        event->startTime += week;
        event->endTime += week;
        rig.setServerTime(event->startTime + 3600);
        rig.player().checkAndUpdateAllUserLocationStates();
        rig.advance(3);
        EXPECT_EQ(rig.popups(), 1);
        // One popup is left, and it isn't the old map, which the variable still holds. So the map
        // was closed and opened anew.
        EXPECT_NE(rig.topPopup(), map.get()) << "the map must open again";
        rig.topPopup()->close(false);
        rig.advance(1);
    }
}

TEST(WorldTourPopup, ShowsItsInstructionsOnce) {
    TourRig rig;
    rig.openMap(0);
    rig.advance(1);
    // Tapping through the four pages closes one of the three popups, and going back closes
    // another.
    EXPECT_EQ(rig.popups(), 3);
    for (const char* page : {"The Poker World Tour", "Play in your city", "Win pots", "Collect and travel on"}) {
        const auto texts = rig.popupTexts();
        EXPECT_NE(std::ranges::find(texts, page), texts.end()) << page;
        // Finding the page's heading isn't enough: texts of a second page would raise the count
        // above three.
        EXPECT_EQ(texts.size(), 3u) << "one page at a time";
        rig.tap("ok_button");
        rig.advance(0.6);
    }
    EXPECT_EQ(rig.popups(), 2);
    rig.back();
    rig.advance(1);
    EXPECT_EQ(rig.popups(), 1);
}

TEST(WorldTourInvitation, IsInTheInboxOnlyIfThePlayerCanWinAPrize) {
    TourRig rig;
    const auto event = rig.event();
    // Before the end, the player can still win, even with 0 points, unless the reward has been
    // collected. After the end, only points already won count: 40 are enough for a prize, 0 are
    // not.
    const struct {
        int64_t second;
        ESagaMapUserLocationState state;
        int64_t points;
        bool shown;
    } cases[] = {
        {event->endTime - 1, UNLOCKED, 0, true},
        {event->endTime - 1, COMPLETE_REWARD_COLLECTED, 300, false},
        {event->endTime + 50'000, UNLOCKED, 0, false},
        {event->endTime + 50'000, UNLOCKED, 40, true},
    };
    for (const auto& [second, state, points, shown] : cases) {
        // Shows the time relative to the event's end, so -1 is its last second.
        SCOPED_TRACE(testing::Message() << second - event->endTime << ", " << static_cast<int>(state) << ", "
                                        << points);
        rig.setServerTime(second);
        rig.be(event->locationId, state, points);
        EXPECT_EQ(rig.tour().shouldShowEventRelatedInboxTile(), shown);
    }
}

TEST(WorldTourTile, RewardsCanBeCollectedWithoutChips) {
    TourRig rig;
    for (const auto& [state, opens] : {std::pair{UNLOCKED, false}, {COMPLETE_REWARD_NOT_COLLECTED, true}}) {
        rig.setChips(0);
        rig.be(0, state, 30);
        rig.tap("SAGAMAP");
        rig.advance(1);
        // The button tells whether the tap has opened the map. Without chips, it opens only for a
        // reward that is waiting.
        EXPECT_EQ(rig.shows("album_button"), opens);
        rig.clear();
    }
}

TEST(WorldTourTile, IsDownloadedOnceThePlayerHasEnoughXP) {
    LobbyRig game;
    OnTour::begin();
    // The package is removed before the lobby is entered, as an existing copy would leave nothing
    // to download.
    std::filesystem::remove_all(engine::files::writablePath() + "cdn_others/sagamapv1");
    // One point below the limit: 19 start no download, and the 1 added below makes it 20 and does,
    // without entering the lobby again.
    UserCurrencyManager::getInstance().setUserBalance(ECurrency::XP, 19, ECurrencySource::UNKOWN);
    game.enter();
    EXPECT_FALSE(OnTour::tour().isBasePackageAssetDownloading());
    UserCurrencyManager::getInstance().changeUserBalance(ECurrency::XP, 1, ECurrencySource::UNKOWN);
    EXPECT_TRUE(OnTour::tour().isBasePackageAssetDownloading());
    engine::http().setAnswer({});
}

TEST(WorldTourTile, IsShownInTheInvitationToo) {
    TourRig game;
    // Wait until the lobby has noticed that the package is complete.
    EXPECT_TRUE(engine::testing::stepUntil([] { return OnTour::tour().isBasePackageAssetDownloaded(true); }));
    game.clear();
    GameUserPreferences::Inst().setBoolForKey(GameUserPreferencesKeys::HAS_SEEN_SAGAMAP_INTRO, false);
    game.enter();
    // The daily bonus is shown first.
    game.advance(3);
    // Closes the daily bonus, so that the invitation can follow it.
    game.clear();
    game.advance(1);
    ASSERT_TRUE(game.shows("tile_place"));
    game.savePicture("world_tour_invitation");
    const engine::Node* tile = game.node("tile_place")->child("SAGAMAP");
    ASSERT_TRUE(tile);
    // Two nodes are called SAGAMAP now, so the lobby's tile is looked up inside its scroll view.
    EXPECT_EQ(GameRig::textsOn(tile), GameRig::textsOn(ZvUI::findNodeWithName(game.node("scroll_view"), "SAGAMAP")));
}

TEST(WorldTourTile, ShowsTheProgressInTheEvent) {
    TourRig rig;
    // The bar never shows less than 4 percent here: 0 points give 4, and so do 12, as 12 / 300 = 4
    // percent. Above that it follows the points: 150 / 300 = 50 percent.
    for (const auto& [points, text, percent] :
         {std::tuple{0, "0/300", 4.f}, {12, "12/300", 4.f}, {150, "150/300", 50.f}, {300, "COMPLETED", 100.f}}) {
        rig.be(rig.event()->locationId, UNLOCKED, points);
        // Enters the lobby again, so that the tile is checked with the points of this round.
        rig.enter();
        EXPECT_EQ(rig.text("progress_text"), text);
        EXPECT_EQ(dynamic_cast<engine::LoadingBar*>(rig.node("progress_bar"))->percent(), percent);
        EXPECT_EQ(rig.shows("check_mark"), points == 300);
        EXPECT_TRUE(rig.shows("timer_text"));
    }
    LocalizationManager::getInstance().setCurrentLanguageAndLoadData(ELanguage::GERMAN);
    rig.enter();
    // The last round's 300 points still apply. When the timer runs out, the tile must keep saying
    // that the event is completed, in the new language.
    SignalManager::onTimeOverSignal(0);
    EXPECT_EQ(rig.text("progress_text"), "GESCHAFFT");
}

} // namespace
