/*
 * Follows weekly tournament events through their whole life: the configuration arrives, pictures
 * complete the tile, the player pays and plays, crowns add up to a trophy, and the event ends or
 * gives way to the next. EventRig drives this by moving the clock and announcing a configuration,
 * which the event manager then takes over. Progress is kept per trophy and belongs to one run of
 * an event, so many tests check what happens to it around the end time. Tests about popups enter
 * the lobby first, while those about data alone work without it.
 */
#include "Classes/ring_feature/SitNGoAndChaadarCollectableDataManager.h"
#include "Classes/ring_feature/SitNGoAndChaadarGameOverPopup.h"
#include "Classes/ring_feature/SitNGoAndChaadarSelectionPopupHelper.h"
#include "Classes/ring_feature/SitNGoAndChaadarUIHelper.h"
#include "Classes/ring_feature/SitNGoEventConfig.h"
#include "Classes/ring_feature/SitNGoEventDataManager.h"
#include "Classes/rooms/SitNGoConfigManager.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/content/CDNCentralConfigAssetDownloadHelper.h"
#include "app_core/content/CDNCentralConfigManager.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/events/FutureEventsManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/http/RestAPIDataState.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/text/ZvFileUtils.h"
#include "app_core/ui_core/PopupManager.h"
#include "backend/Content.h"
#include "cmake/Places.h"
#include "engine/widgets/Button.h"
#include "tests/lobby/LobbyRig.h"

namespace {

constexpr int64_t week = 7 * 86400;

// A lobby with the tournament events of the local backend. Every week, another one begins.
struct EventRig : LobbyRig {
    // The lobby isn't opened here. A test calls enter() itself, so it can decide whether the
    // event's configuration arrives before or after that.
    EventRig() : LobbyRig({1040, 608}) {
        const auto store = std::make_shared<SitNGoConfigManager>();
        store->parseJsonData(EGameId::SITNGO, engine::files::readText("sitngo_config_local.json"));
        SitNGoConfigManager::setInstance(store);
        UserDetailManager::initSharedInstance(nullptr);
        UserDetailManager::inst()->setUserIdInPreferences(42);
        *TableScene::makerFor(EGameId::SITNGO) = *TableScene::makerFor(EGameId::POKER);
        AppConfig::Ins().app_id = 6;
    }

    static SitNGoEventDataManager& events() { return SitNGoEventDataManager::getInstance(); }

    // Saves and announces a configuration, as the download queue does.
    static void read(const std::string& text) {
        ZvFileUtils::getInstance().saveStringToEncryptedFile(
            CDNCentralConfigManager::getInstance().getLocalPathForJsonEncryptedFile(ECDNConfigType::SITNGO_EVENT_CONFIG,
                                                                                    ""),
            text);
        // The result isn't needed. The call makes sure that the event manager exists before the
        // signal is sent, since a manager created later would miss it.
        events();
        SignalManager::onRestServerDataChange(RestAPIDataState(
            RestAPIDataState::CDN_CONFIG, 1000, static_cast<int64_t>(ECDNConfigType::SITNGO_EVENT_CONFIG)));
    }

    // Starts the event of the week with this number. Week 0 began on 1 January 1970.
    static void startWeek(int64_t number) {
        // One hour into the week. For week 2900 this is 2900 * 604,800 + 3,600 = 1,753,923,600
        // seconds. Both clocks must be moved before published() is called, because it isn't told
        // the week and its event depends on the time.
        const int64_t now = number * week + 3600;
        setServerTime(now);
        engine::testing::setWallMicros(now * 1'000'000);
        read(published());
    }
    static std::string published() {
        // If there is no such content, the result is an empty text, which read() announces like an
        // invalid file: the current event stays.
        const backend::Content content(inSource("/backend/content"), [] { return std::string("http://here"); });
        return content.json("configs/sitngo_event_config/sitngo_event_config.json").value_or("");
    }
};

} // namespace

TEST(TournamentEvent, OfEachWeekIsCompleteWithItsOwnEntryFee) {
    EventRig game;
    // Neighbouring weeks have different events. In both, the first prize is four times the entry
    // fee, and each has a trophy of its own.
    for (const auto& [turn, type, entry, prize, ring] :
         {std::tuple{2900, 1, 10'000, 40'000, 1101}, {2901, 5, 200'000, 800'000, 1102}}) {
        EventRig::startWeek(turn);
        const auto event = EventRig::events().eventConfig;
        ASSERT_TRUE(event && event->allConditionsSatisfied());
        const auto tournament = SitNGoConfigManager::getInstance()->getConfigForBuyIn(EGameId::SITNGO, entry);
        // Compares pointers: the general configuration manager must hand out the very tournament
        // that the event holds, not a copy with the same fee.
        ASSERT_EQ(tournament, event->getOneSitngoConfig());
        EXPECT_EQ(tournament->eventType, type);
        EXPECT_EQ(tournament->prizeAmounts.front(), prize);
        EXPECT_EQ(tournament->collectableID, ring);
        // The event's type isn't the number of its package: type 1 uses package 1, and type 5 uses
        // package 2.
        const std::string package =
            inSource("/backend/content/files/sitngo_event_") + std::to_string(type == 1 ? 1 : 2);
        for (const std::string& file :
             {event->getFileNameForAssetIntegrityVerification(), std::string("images/event_buyin_bg.jpg"),
              std::string("images/dashboard_event_tile_bg.png"), std::string("images/game_room_table.jpg")})
            EXPECT_TRUE(std::filesystem::exists(package + "/" + file)) << file;
    }
}

TEST(TournamentEvent, HasATileOnceItsPicturesAreComplete) {
    EventRig game;
    // Created before the event is announced, so that it exists when the signal is sent.
    CDNCentralConfigAssetDownloadHelper::getInstance();
    EventRig::startWeek(2900);
    const auto shows = [] { return EventRig::events().shouldShowTileOnDashboard(); };
    // Writes a single letter instead of a picture, which is enough because the check looks for the
    // files and not at what is in them. The folder has to be made first.
    const auto arrive = [](const std::string& path) {
        engine::files::makeDirectory(engine::files::writablePath() + Utils::getDirectoryPathFromFilePath(path));
        EXPECT_TRUE(engine::files::writeText(engine::files::writablePath() + path, "x"));
    };
    EXPECT_FALSE(shows());
    arrive("cdn_others/collectablev2/coll_img_main_1101.png");
    EXPECT_FALSE(shows()) << "the package may belong to another event";
    // This marker belongs to the other event's package. The tile may appear only with event_1.txt,
    // the marker of the current one.
    arrive("cdn_others/sitngo_event/event_2.txt");
    EXPECT_FALSE(shows());
    arrive("cdn_others/sitngo_event/event_1.txt");
    EXPECT_TRUE(shows());
    // Only the server's time moves, to one second after the week. The configuration and files are
    // unchanged, so the tile disappears just because the event is over.
    PlayerAtScreen::setServerTime(2901 * week + 1);
    EXPECT_FALSE(shows());
}

TEST(TournamentEvent, CountsAWinIfTheEventEndsDuringTheGame) {
    EventRig game;
    EventRig::startWeek(2900);
    const auto event = EventRig::events().eventConfig;
    const auto tournament = event->getOneSitngoConfig();
    // No table is opened here, so the tournament that is being played has to be set by hand.
    SitNGoConfigManager::getInstance()->currentConfig = tournament;
    auto& rings = SitNGoAndChaadarCollectableDataManager::getInstance();
    const int ring = tournament->collectableID;
    const int wins = rings.getWinsRequiredForNthTrophy(ring);
    for (int i = 1; i <= wins; ++i) {
        // Only the last win is counted after the end, by 60 seconds. The earlier ones fall within
        // the event, so the trophy depends on this late one.
        if (i == wins)
            EventRig::setServerTime(event->getEndTime() + 60);
        rings.grantGameOverRewards(EGameId::SITNGO, tournament->buyInAmount, 1, 0);
    }
    EXPECT_EQ(rings.getNumOfTrophiesWon(42, ring), 1);
}

TEST(TournamentEvent, KeepsCrownsIfItIsProlonged) {
    EventRig game;
    EventRig::startWeek(2900);
    const int64_t firstEnd = EventRig::events().eventConfig->getEndTime();
    const int ring = EventRig::events().eventConfig->getOneSitngoConfig()->collectableID;
    auto& rings = SitNGoAndChaadarCollectableDataManager::getInstance();
    rings.updateProgressOnGameWin(ring, 1);
    std::string longer = EventRig::published();
    const std::string end = std::to_string(firstEnd);
    // Replaces the first place where the old end is written. The text must contain it, or
    // replace() throws because find() returns npos.
    longer.replace(longer.find(end), end.size(), std::to_string(firstEnd + 86400));
    EventRig::read(longer);
    // This is a minute after the old end but well before the new one, so the crown counts only if
    // the new end has been taken over.
    EventRig::setServerTime(firstEnd + 60);
    EXPECT_EQ(rings.getCollectableProgress(ring), 1);
    const auto leaderboards = FutureEventsManager::getInstance().getFutureEventsByType(FutureEventTypes::sitNGoEvent);
    ASSERT_EQ(leaderboards.size(), 1U);
    // One day for the longer event and one more for its result. The list must still have a single
    // entry, so the longer event has updated the old entry instead of adding another.
    EXPECT_EQ(leaderboards.front()->expiryTime, firstEnd + 2 * 86400) << "its result can be seen for a day";
}

// The system ended the app during the game. At the next start, the event's file arrives after the lobby has opened.
TEST(TournamentEvent, SaysThatTheStreakHasEnded) {
    EventRig game;
    constexpr int torch = 1102;
    constexpr int64_t end = 2902 * week;
    // The same moment that startWeek(2901) sets later, but without a configuration. The game
    // therefore knows the progress and the unfinished tournament before it knows the event.
    EventRig::setServerTime(end - week + 3600);
    auto& rings = SitNGoAndChaadarCollectableDataManager::getInstance();
    rings.incrementCollectableProgress(EGameId::SITNGO, torch, end);
    FutureEventsManager& events = FutureEventsManager::getInstance();
    // Stands for the tournament that was cut off. It names the trophy and expires with the event,
    // so it is still valid at the next start.
    const auto left = events.createFutureEvent(FutureEventTypes::unfinishedSitNGo);
    left->addIntegerToMap("collectableId", torch);
    left->expiryTime = end;
    events.addFutureEvent(left);

    game.enterAndClear();
    EventRig::startWeek(2901);
    // The file's arrival alone doesn't take the crown away. It is lost a little later, along with
    // the popup that tells the player.
    EXPECT_EQ(rings.getCollectableProgress(torch), 1);
    game.advance(5);
    EXPECT_EQ(game.text("title_label"), "Event Streak Reset!");
    EXPECT_EQ(rings.getCollectableProgress(torch), 0);
}

TEST(TournamentEvent, IsKeptIfItsNewFileIsInvalid) {
    EventRig game;
    EventRig::startWeek(2900);
    const auto event = EventRig::events().eventConfig;
    // An empty text, broken JSON, an array instead of an object, and an object whose tournaments
    // have the wrong form. After each, the pointer must be the same, so the event hasn't even been
    // loaded anew.
    for (const char* text : {"", "{", "[]", R"({"isActive": true, "sitngo_configs": {}})"}) {
        EventRig::read(text);
        EXPECT_EQ(EventRig::events().eventConfig, event) << text;
    }
    // Adding the event again must not create a second entry for it, however often this is called.
    for (int i = 0; i < 2; ++i)
        EventRig::events().checkandAddEventConfigInfoInFutureEvent();
    EXPECT_EQ(FutureEventsManager::getInstance().getFutureEventsByType(FutureEventTypes::sitNGoEvent).size(), 1U);
}

TEST(TournamentEvent, IsKeptUntilThePlayerLeavesItsTable) {
    EventRig game;
    EventRig::startWeek(2901);
    game.enter();
    const auto event = EventRig::events().eventConfig;
    LobbyRig::setChips(1'000'000);
    SitNGoAndChaadarSelectionPopupHelper::handleClickOnTile(event->getOneSitngoConfig());
    engine::testing::step();
    ASSERT_EQ(GameRig::scene(), SceneEnum::IN_GAME);
    // The next event is announced while the player is still at the table. The pointer must stay
    // the same, because the result below needs the old event's name and trophy.
    EventRig::startWeek(2902);
    EXPECT_EQ(EventRig::events().eventConfig, event);

    auto& rings = SitNGoAndChaadarCollectableDataManager::getInstance();
    // The reward comes before the popup, as the popup shows the result of what has already been
    // counted.
    rings.grantGameOverRewards(EGameId::SITNGO, 200'000, 1, 800'000);
    SitNGoAndChaadarGameOverPopup::show(EGameId::SITNGO, 200'000, 1, 800'000, 0);
    game.advance(3);
    EXPECT_EQ(game.text("event_name"), "Torch Run");
    // The event's week is over, so no further game can be started from its result.
    EXPECT_FALSE(dynamic_cast<engine::Button*>(game.node("play_again"))->enabled());
    game.tap("close_button");
    game.advance(1);
    // Leaving the table lets the waiting event take over. No new announcement is made in between.
    EXPECT_EQ(EventRig::events().eventConfig->eventName, "Grand Regatta");
    // The same trophy can be won again in this week. The crown from week 2901 belongs to the
    // earlier run and must not help here. The old event can still be read because this test holds
    // a pointer to it.
    EventRig::startWeek(2903);
    EXPECT_EQ(rings.getCollectableProgress(event->getOneSitngoConfig()->collectableID), 0)
        << "progress from the event's last run must be reset";
}

TEST(TournamentEvent, ExplainsStreaksOnceAndOpensItsTable) {
    EventRig game;
    EventRig::startWeek(2901);
    game.enter();
    // Exactly the entry fee, so the player can afford one game.
    LobbyRig::setChips(200'000);
    SitNGoAndChaadarUIHelper& event = SitNGoAndChaadarUIHelper::getInstance();
    event.showEventBuyInPopupOrHowTo();
    game.advance(1);
    game.savePicture("event_streak_rules");
    EXPECT_EQ(game.text("heading"), "Torch Run") << "the title must be the same as on the tile";
    EXPECT_EQ(game.text("crown_related_text"), "- Win 3 consecutive SitNGo tournaments to earn an exclusive trophy!");
    game.tap("center_button");
    game.advance(1);
    game.savePicture("event_buy_in");
    EXPECT_EQ(game.text("event_name"), "Torch Run");
    EXPECT_EQ(game.text("buy_in_amount"), "200K");
    EXPECT_EQ(game.text("reward_amount"), "800K");
    // Opened by hand, the rules lie above the entry popup. Closing them has to lead back to it and
    // must not open a second one, hence the count of 1.
    game.tap("streak_info_button");
    game.advance(1);
    game.tap("center_button");
    game.advance(1);
    EXPECT_EQ(game.popups(), 1);

    PopupManager::getInstance()->removeAll();
    event.showEventBuyInPopupOrHowTo();
    game.advance(1);
    EXPECT_TRUE(game.shows("buy_in_amount")) << "the rules must open automatically only once";
    LobbyRig::setChips(250'000);
    EXPECT_EQ(game.text("user_currency_amount"), "250,000")
        << "the balance must be updated, since chips can be bought here";
    // The popup was opened in time, so the end has to be checked again at the tap. Nothing is
    // opened anew before the second tap, 100 seconds before the end, which succeeds.
    PlayerAtScreen::setServerTime(2902 * week + 1);
    game.tap("center_button");
    EXPECT_EQ(GameRig::scene(), SceneEnum::MAIN_MENU) << "the event is over";
    PlayerAtScreen::setServerTime(2902 * week - 100);
    game.tap("center_button");
    EXPECT_EQ(GameRig::scene(), SceneEnum::IN_GAME);
}

// In English the name is a picture, in other languages a text that can be wider than the frame.
TEST(TournamentEvent, FitsTheNameOfItsTrophyIntoTheFrame) {
    EventRig game;
    EventRig::startWeek(2901);
    game.enter();
    // The shown name comes from this collectable, so it must be known, and the language loaded,
    // before the popup is built.
    const auto trophy = std::make_shared<CollectableV2>();
    trophy->collectableId = EventRig::events().eventConfig->getOneSitngoConfig()->collectableID;
    trophy->name = "Torch Run Trophy";
    UserCollectableManagerV2::getInstance().addOrUpdateCollectableInVector(trophy);
    LocalizationManager::getInstance().setCurrentLanguageAndLoadData(ELanguage::SPANISH);
    SitNGoAndChaadarUIHelper::getInstance().showEventBuyInPopup();
    const engine::Node* name = game.node("trophy_image_name_text");
    EXPECT_EQ(PlayerAtScreen::textOn(name), "Trofeo Carrera de antorchas");
    // The size doesn't include the scale, so the width on the screen is their product. A name 400
    // wide, for example, has to be scaled to 0.7525 or less to fit into 301.
    EXPECT_LE(name->size().width * name->scaleX(), 301);
}

TEST(TournamentEvent, ShowsIfTheStreakContinues) {
    EventRig game;
    EventRig::startWeek(2901);
    game.enter();
    auto& rings = SitNGoAndChaadarCollectableDataManager::getInstance();
    const auto tournament = EventRig::events().eventConfig->getOneSitngoConfig();
    SitNGoConfigManager::getInstance()->currentConfig = tournament;
    struct Row {
        int rank;
        int64_t prize;
        const char* text;
        int64_t crowns;
    };
    // The rows build on each other. The first win earns a crown, both second places keep it, with
    // or without a prize, and the fifth place loses it. In another order the numbers of crowns
    // would be different.
    const Row rows[] = {{1, 800'000, "You Won!", 1},
                        {2, 400'000, "You Retained Your Progress!", 1},
                        {2, 0, "You Retained Your Progress!", 1},
                        {5, 0, "You Lost Your Progress!", 0}};
    for (const Row& row : rows) {
        rings.grantGameOverRewards(EGameId::SITNGO, tournament->buyInAmount, row.rank, row.prize);
        SitNGoAndChaadarGameOverPopup::show(EGameId::SITNGO, tournament->buyInAmount, row.rank, row.prize, 0);
        game.advance(3);
        game.savePicture("event_result_" + std::to_string(row.rank));
        // The popup has one label for results with a prize and one for those without, so the name
        // to look for depends on the prize and not on the rank.
        EXPECT_EQ(game.text(row.prize > 0 ? "you_won_text" : "you_won_text_lose"), row.text);
        EXPECT_EQ(rings.getCollectableProgress(tournament->collectableID), row.crowns);
        // The last result stays open, because its play_again button is needed below.
        if (row.rank < 5)
            PopupManager::getInstance()->removeAll();
    }
    // The results were shown without a table. The fee and the kind of game have to be set here, so
    // that only the time decides whether a new game starts.
    LobbyRig::setChips(tournament->buyInAmount);
    SceneManager::getInst()->setContextVariables(EGameId::SITNGO, EGameVariation::NONE, EConnectionMode::ONLINE);
    for (const auto& [now, scene] :
         {std::pair{2902 * week, SceneEnum::MAIN_MENU}, {2902 * week - 1, SceneEnum::IN_GAME}}) {
        PlayerAtScreen::setServerTime(now);
        game.tap("play_again");
        EXPECT_EQ(GameRig::scene(), scene) << "the event may end while the result is open";
    }
}

TEST(TournamentEvent, ReturnsToItsEntryAfterANewTrophy) {
    EventRig game;
    EventRig::startWeek(2900);
    game.enter();
    const auto tournament = EventRig::events().eventConfig->getOneSitngoConfig();
    SitNGoConfigManager::getInstance()->currentConfig = tournament;
    auto& rings = SitNGoAndChaadarCollectableDataManager::getInstance();
    // Three wins in a row make one trophy.
    for (int win = 0; win < 3; ++win)
        rings.grantGameOverRewards(EGameId::SITNGO, tournament->buyInAmount, 1, 40'000);
    EXPECT_EQ(rings.getNumOfTrophiesWon(42, tournament->collectableID), 1);
    SitNGoAndChaadarGameOverPopup::show(EGameId::SITNGO, tournament->buyInAmount, 1, 40'000, 0);
    game.advance(4);
    game.savePicture("event_trophy");
    // The new trophy is shown in a popup of its own in addition to the result.
    EXPECT_EQ(game.popups(), 2);
    game.tap("center_button");
    game.advance(2);
    EXPECT_EQ(GameRig::scene(), SceneEnum::MAIN_MENU);
    // The player is back at the event's entry without having tapped a tile. The fee is written in
    // full here, while the same label shortens 200,000 to "200K".
    EXPECT_EQ(game.text("buy_in_amount"), "10,000");
}
