/*
 * Tests the crowns and trophies that tournament places bring, the popup with the result, and the
 * album of trophies. `setUp` replaces the stored tournaments and the user, and `choose` then adds
 * a tournament and makes it the current one, so they are called in this order.
 * `grantGameOverRewards` books the crown, and the popup, opened after it, shows what was booked.
 * One test repeats this in several runs that share a directory, to check what is kept when the app
 * is killed.
 */
#include "Classes/ring_feature/SitNGoAndChaadarCollectableDataManager.h"
#include "Classes/ring_feature/SitNGoAndChaadarGameOverPopup.h"
#include "Classes/ring_feature/SitNGoAndChaadarUIHelper.h"
#include "Classes/rooms/SitNGoConfigManager.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/collectables/CollectableV2.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/events/SignalManager.h"
#include "app_core/text/LocalizationManager.h"
#include "tests/EarlierRun.h"
#include "tests/lobby/LobbyRig.h"

namespace {

constexpr int64_t me = 42;

// The ring's number also sets the buy-in, so each ring has its own: ring 1001 costs 1,101. The
// calls that grant rewards don't name a ring, which is why the tournament has to be made the
// current one here.
std::shared_ptr<SitNGoConfig> choose(int ring, int32_t eventType, int64_t winsRequired) {
    const auto tournament = std::make_shared<SitNGoConfig>();
    tournament->buyInAmount = 100 + ring;
    tournament->collectableID = ring;
    tournament->eventType = eventType;
    tournament->winsRequiredForFirstTrophy = winsRequired;
    const auto store = SitNGoConfigManager::getInstance();
    store->addConfig(EGameId::SITNGO, tournament);
    store->currentConfig = tournament;
    return tournament;
}

// The new manager is given an empty list, so only the tournaments added by `choose` exist. The
// user's ID is set last, as it needs the new user object; trophies are looked up under this ID.
void setUp() {
    const auto store = std::make_shared<SitNGoConfigManager>();
    store->parseJsonData(EGameId::SITNGO, "[]");
    SitNGoConfigManager::setInstance(store);
    UserDetailManager::initSharedInstance(nullptr);
    UserDetailManager::inst()->setUserIdInPreferences(me);
}

} // namespace

TEST(Crowns, PlacesDecideWhenCrownsBecomeATrophy) {
    struct Row {
        int32_t eventType;
        std::vector<int> places;
        int64_t crowns;
        int64_t trophies;
        int nextNeeds;
    };
    // Each tournament needs three wins for its first trophy. In the first row, places 2 and 7
    // neither add a crown nor remove one. With four wins, three crowns turn into a trophy and the
    // fourth is the first of the next; the event type decides whether that one needs 7 wins or 3
    // again. For type 5, second place keeps the crowns, but third place loses them all.
    const Row rows[] = {
        {0, {1, 2, 7, 1}, 2, 0, 3}, {0, {1, 1, 1, 1}, 1, 1, 7}, {1, {1, 1, 1, 1}, 1, 1, 3},
        {5, {1, 1, 2}, 2, 0, 3},    {5, {1, 1, 3}, 0, 0, 3},
    };
    LobbyRig game;
    setUp();
    int ring = 1010;
    auto& rings = SitNGoAndChaadarCollectableDataManager::getInstance();
    for (const Row& row : rows) {
        // Each row gets a ring of its own, from 1011 on, so no crowns are carried over between
        // rows.
        choose(++ring, row.eventType, 3);
        for (const int place : row.places)
            rings.grantGameOverRewards(EGameId::SITNGO, 100, place, 0);
        EXPECT_EQ(rings.getCollectableProgress(ring), row.crowns) << ring;
        EXPECT_EQ(rings.getNumOfTrophiesWon(me, ring), row.trophies) << ring;
        EXPECT_EQ(rings.getWinsRequiredForCollectable(ring), row.nextNeeds) << ring;
    }
}

TEST(Crowns, OfOlderVersionsAreAdoptedOnce) {
    LobbyRig game;
    setUp();
    auto& rings = SitNGoAndChaadarCollectableDataManager::getInstance();
    // A trophy needs 10 wins here. An old count of 7 is taken over, while 30 is more than a ring
    // can hold and is dropped.
    for (const auto& [ring, old, kept] : {std::tuple{1011, 7, 7}, {1012, 30, 0}}) {
        choose(ring, 0, 10);
        const std::string key = "SITNGO_COLLECTABLE_PROGRESS_" + std::to_string(ring);
        GameUserPreferences::Inst().setInt64ForKey(key, old);
        EXPECT_EQ(rings.getCollectableProgress(ring), kept);
        // The old key is set to 0 in both cases, so the count can't be adopted a second time. The
        // default of -1 tells a stored 0 from a missing key.
        EXPECT_EQ(GameUserPreferences::Inst().getInt64ForKey(key, -1), 0);
    }
}

TEST(Crowns, AreSavedAtomicallyWithTheirTrophy) {
    engine::testing::startTest();
    const std::string directory = engine::files::writablePath();
    // Each run starts without the tournament and the user of the run before, so they are set up
    // again. Only what was saved in the directory is carried over.
    const auto win = [] {
        setUp();
        choose(1011, 0, 2);
        SitNGoAndChaadarCollectableDataManager::getInstance().grantGameOverRewards(EGameId::SITNGO, 100, 1, 0);
    };
    // The first run earns one of the two crowns needed.
    inEarlierRun([&] {
        LobbyRig game({600, 270}, directory);
        win();
    });
    inEarlierRun([&] {
        LobbyRig game({600, 270}, directory);
        const int code = 0;
        // Ends the process as soon as the trophy is announced. `_exit` runs no destructors, so
        // nothing can be saved on the way out.
        const ScopedConnection killed =
            SignalManager::onUserCollectableAddedV2.connect([code](int64_t, int64_t, int, int64_t) { _exit(code); });
        win();
        // Reached only if the second win didn't announce a trophy, in which case the process was
        // never killed.
        ADD_FAILURE() << "no trophy was won";
    });
    const auto trophies = [] {
        return SitNGoAndChaadarCollectableDataManager::getInstance().getNumOfTrophiesWonFromPreferences(1011);
    };
    inEarlierRun([&] {
        LobbyRig game({600, 270}, directory);
        // The killed run must have left no trophy behind. If its crowns had been saved without the
        // trophy, the player would have lost them.
        EXPECT_EQ(trophies(), 0);
        // The crown of the first win is still there, so the next win brings the trophy.
        win();
        EXPECT_EQ(trophies(), 1);
    });
    // The trophy's crowns don't return after a restart.
    LobbyRig game({600, 270}, directory);
    win();
    // Only the crown of this win counts. A higher number would mean that the crowns spent on the
    // trophy were still stored.
    EXPECT_EQ(SitNGoAndChaadarCollectableDataManager::getInstance().getCollectableProgress(1011), 1);
}

TEST(Result, ShowsThePlaceAndOpensTheNextTournament) {
    LobbyRig game({1040, 608});
    *TableScene::makerFor(EGameId::SITNGO) = *TableScene::makerFor(EGameId::POKER);
    setUp();
    game.enter();
    const auto tournament = choose(1001, 0, 10);
    SceneManager::getInst()->setContextVariables(EGameId::SITNGO, EGameVariation::NONE, EConnectionMode::ONLINE);
    SceneManager::getInst()->setBuyInAmount(tournament->buyInAmount);
    GameRig::open(SceneEnum::IN_GAME);

    // With no chips, the popup has to warn that the next buy-in can't be paid. The balance is
    // raised while the popup is open, and the warning has to disappear.
    LobbyRig::setChips(0);
    // The reward is booked before the popup opens, so the popup can show the new crown.
    SitNGoAndChaadarCollectableDataManager::getInstance().grantGameOverRewards(EGameId::SITNGO, 100, 1, 400'000);
    SitNGoAndChaadarGameOverPopup::show(EGameId::SITNGO, tournament->buyInAmount, 1, 400'000, 0);
    game.advance(0.3);
    EXPECT_TRUE(game.shows("low_money_warning"));
    EXPECT_FALSE(game.shows("play_again")) << "the crown must be shown first";
    LobbyRig::setChips(400'000);
    game.advance(1.4);
    EXPECT_EQ(game.node("bg")->opacity(), 255) << "the popup must stay until everything has been shown";
    game.advance(1.6);
    game.savePicture("tournament_first_place");
    EXPECT_EQ(game.text("rank_label"), "1st");
    EXPECT_EQ(game.text("chip_label"), "400,000");
    EXPECT_EQ(game.text("points_label_new"), "1");
    EXPECT_EQ(game.text("wins_text"), "WIN");
    EXPECT_FALSE(game.shows("low_money_warning"));

    game.tap("play_again");
    EXPECT_EQ(GameRig::scene(), SceneEnum::IN_GAME);
    EXPECT_EQ(game.popups(), 0);
    // The new game has been opened with the same buy-in, 1,101 chips, without a visit to the
    // lobby.
    EXPECT_EQ(UserCurrencyManager::getInstance().getInGameCurrency(ECurrency::COIN), tournament->buyInAmount);
}

TEST(Album, AllPagesCanBeOpened) {
    LobbyRig game({1040, 608});
    setUp();
    game.enter();
    SitNGoAndChaadarUIHelper::getInstance().showAllRingsPopup(EGameId::SITNGO);
    game.advance(1);
    game.savePicture("trophy_album");
    // There are five pages. An arrow that leads nowhere is dimmed to an opacity of 50: the left
    // one on the first page and the right one on the last.
    for (int page = 0; page < 5; ++page) {
        EXPECT_EQ(game.node("left_move_button")->opacity(), page == 0 ? 50 : 255) << page;
        EXPECT_EQ(game.node("right_move_button")->opacity(), page == 4 ? 50 : 255) << page;
        // In the last round this taps the dimmed arrow, and the album must still work afterwards.
        game.tap("right_move_button");
        game.advance(1.2);
    }
    game.tap("info_button");
    game.advance(1);
    EXPECT_EQ(game.popups(), 2);
}

// The pictures of the trophies contain English words, so the translated name is shown with them.
TEST(Album, NamesOfTrophiesAreTranslated) {
    LobbyRig game({1040, 608});
    setUp();
    game.enter();
    const auto cup = std::make_shared<CollectableV2>();
    cup->collectableId = 1001;
    cup->name = "Copper Cup";
    // The trophy and the language are both set before the album opens, so its first page can
    // already show the translated name.
    UserCollectableManagerV2::getInstance().addOrUpdateCollectableInVector(cup);
    LocalizationManager::getInstance().setCurrentLanguageAndLoadData(ELanguage::GERMAN);
    SitNGoAndChaadarUIHelper::getInstance().showAllRingsPopup(EGameId::SITNGO);
    game.advance(1);
    EXPECT_EQ(game.text("trophy_image_name_text"), "Kupferpokal");
}

TEST(Result, ShowsANewTrophyThenTheListOfTournaments) {
    LobbyRig game({1040, 608});
    setUp();
    game.enter();
    // One win is enough for a trophy here, so the first place brings it at once and a second popup
    // opens above the result.
    choose(1001, 0, 1);
    SitNGoAndChaadarCollectableDataManager::getInstance().grantGameOverRewards(EGameId::SITNGO, 100, 1, 400'000);
    SitNGoAndChaadarGameOverPopup::show(EGameId::SITNGO, 100, 1, 400'000, 0);
    game.advance(4);
    game.savePicture("trophy_won");
    EXPECT_EQ(game.popups(), 2);
    // After the trophy is collected, the player is led back to the main menu, where the
    // tournaments are listed, instead of staying at the result.
    game.tap("center_button");
    game.advance(2);
    EXPECT_TRUE(game.shows("my_trophies_icon"));
    EXPECT_EQ(GameRig::scene(), SceneEnum::MAIN_MENU);
}
