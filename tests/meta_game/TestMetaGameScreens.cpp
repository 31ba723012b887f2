/*
 * Walks through the screens around the games: the buy-in popup, the key shop, the display of
 * points and trophies, and the key progress at the table. The tests drive them with taps, signals
 * and simulated time, then check both the screen and the state of the event. The event manager is
 * shared with the popups, so a test prepares seen marks, keys and changes to the configuration
 * there. Entering another event replaces the configuration, so the length of the old event is read
 * first.
 */
#include "app_core/events/FutureEventTypes.h"
#include "engine/widgets/LoadingBar.h"
#include "tests/meta_game/MiniGameRig.h"

namespace {

MetaGameSystemManager& event() {
    return MiniGameRig::event();
}

void setKeys(int64_t keys) {
    // Empties the balance, whatever the rig gave, before the wanted number is added. This relies
    // on a deduction stopping at 0 and on the player having at most 1,000 keys.
    event().addOrDeductUserKeys(MiniGameRig::trophy, -1000, event().config->getEndTime());
    event().addOrDeductUserKeys(MiniGameRig::trophy, keys, event().config->getEndTime());
}

float percent(const MiniGameRig& game) {
    return dynamic_cast<engine::LoadingBar*>(game.node("progress_bar"))->percent();
}

} // namespace

TEST(MetaGameScreens, ShowTheIntroductionBeforeTheFirstGame) {
    MiniGameRig game(1, {.draws = true});
    // The introduction is shown at each opening, until the player has played a game.
    for (int opening = 0; opening < 2; ++opening) {
        MiniGameRig::screens().showMiniGameBuyInPopup(false);
        game.advance(1);
        game.savePicture("mini_games_first_steps");
        for (int page = 0; page < 3; ++page) {
            EXPECT_TRUE(game.shows("fue_button"));
            game.tap("fue_button");
            game.advance(0.5);
        }
        EXPECT_FALSE(game.shows("fue_button"));
        EXPECT_TRUE(game.shows("play_game_button"));
        EXPECT_FALSE(game.shows("buy_key_button"));
        game.savePicture("mini_games_event");
        // The popup is closed only after the first opening; the second one stays open for the taps
        // below.
        if (opening == 0) {
            game.tap("close_button");
            game.advance(1);
        }
    }
    // Two fingers start only one game and use only one key.
    const engine::Node* button = game.node("play_game_button");
    const engine::Vec2 middle = button->toWorld({button->size().width / 2, button->size().height / 2});
    // Both fingers are down on the button before either is lifted. One game takes one of three
    // keys and leaves 2; a second start would leave 1.
    engine::testing::press(1, middle);
    engine::testing::press(2, middle);
    engine::testing::lift(1, middle);
    engine::testing::lift(2, middle);
    game.advance(1);
    EXPECT_EQ(event().getNumOfUserKeys(), 2);
    EXPECT_EQ(game.popups(), 1) << "the game's instructions must open";
    EXPECT_FALSE(event().isNewInEvent(FutureEventTypes::miniGameBuyInSeen));
}

TEST(MetaGameScreens, SellKeysIfThePlayerHasNone) {
    MiniGameRig game(1, {.draws = true});
    event().markSeenInEvent(FutureEventTypes::miniGameBuyInSeen);
    setKeys(0);
    MiniGameRig::screens().showMiniGameBuyInPopup(false);
    game.advance(1);
    EXPECT_FALSE(game.shows("play_game_button"));
    game.tap("k_p_table_button");
    game.advance(1);
    game.savePicture("mini_games_key_points");
    EXPECT_EQ(game.text("pot_value"), "0-1,000 POT WIN");
    game.tap("close_button");
    game.advance(1);

    game.tap("buy_key_button");
    game.advance(1);
    game.savePicture("mini_games_key_shop");
    EXPECT_EQ(game.text("key_amount"), "5 KEYS");
    game.tap("purchase_button");
    game.advance(1);
    EXPECT_EQ(event().getNumOfUserKeys(), 5);
    EXPECT_TRUE(game.shows("play_game_button"));
    EXPECT_EQ(game.toasts(), std::vector<std::string>{"5 KEYS ADDED!"});
}

// The player gets the number of keys that they were offered, even if the payment arrives during another event with
// other offers.
TEST(MetaGameScreens, DeliverTheOfferedNumberOfKeys) {
    MiniGameRig game(1);
    // The answer only says that the purchase has started. The payment arrives later, through
    // sell(), so the offers can change in between.
    engine::java::answer("PurchaseNativeHelperInJava", "purchase",
                         [](const engine::java::Arguments&) -> engine::java::Value { return true; });
    event().markSeenInEvent(FutureEventTypes::miniGameBuyInSeen);
    setKeys(0);
    MiniGameRig::screens().showMiniGameBuyInPopup(false);
    game.advance(1);
    const auto buy = [&game] {
        game.tap("buy_key_button");
        game.advance(1);
        game.tap("purchase_button");
        game.advance(1);
    };
    const char* product = "v2_meta_game_system_keys_1";
    buy();
    // The player taps another offer of the same product. First they cancel, then the purchase can't even start.
    event().config->metaGameKeyPurchaseOffers.front()->numOfKeys = 1;
    // The offer now has 1 key. If this tap replaced the number remembered for the first purchase,
    // the payment would bring 1 key instead of 5.
    buy();
    engine::java::deliver("PurchaseNativeHelperInJava", "nativeOnPayResult2", int32_t{1}, product, "", "", "", "");
    // An item that the server hasn't validated can't be bought, so the third attempt fails before
    // a purchase starts.
    MiniGameRig::item(product)->setValidatedByServer(false);
    buy();
    // With the offers gone, the number of keys can't be looked up at delivery; it must have been
    // kept since the first purchase.
    event().config->metaGameKeyPurchaseOffers.clear();
    game.sell(product);
    game.advance(1);
    EXPECT_EQ(event().getNumOfUserKeys(), 5);
}

TEST(MetaGameScreens, SellNoKeysShortlyBeforeTheEventEnds) {
    MiniGameRig game(1, {.draws = true});
    event().markSeenInEvent(FutureEventTypes::miniGameBuyInSeen);
    setKeys(0);
    MiniGameRig::screens().showMiniGameBuyInPopup(false);
    game.advance(1);
    // 1,800 seconds are 30 minutes, so one second later the timer shows 29 minutes and 59 seconds.
    MiniGameRig::setServerTime(event().config->getEndTime() - 1800);
    game.tap("buy_key_button");
    game.advance(1);
    game.savePicture("mini_games_key_shop_closes");
    EXPECT_EQ(game.text("keys_end_timer"), "29m:59s");
    // The popups stay open until the event is nearly over.
    MiniGameRig::setServerTime(event().config->getEndTime() - 299);
    // With 299 seconds left the open shop must refuse the purchase, and then the buy button must
    // refuse to open the shop again. That makes two toasts and no keys.
    game.tap("purchase_button");
    game.advance(1);
    game.tap("buy_key_button");
    game.advance(1);
    EXPECT_EQ(game.popups(), 1);
    EXPECT_EQ(event().getNumOfUserKeys(), 0);
    EXPECT_EQ(game.toasts(), std::vector<std::string>(2, "The event is nearly over."));
}

TEST(MetaGameScreens, StartNoGameAfterTheEvent) {
    MiniGameRig game(1, {.draws = true});
    event().markSeenInEvent(FutureEventTypes::miniGameBuyInSeen);
    MiniGameRig::screens().showMiniGameBuyInPopup(false);
    game.advance(1);
    MiniGameRig::setServerTime(event().config->getEndTime());
    game.tap("play_game_button");
    game.advance(1);
    EXPECT_TRUE(game.shows("play_game_button"));
    EXPECT_EQ(game.popups(), 1);
    EXPECT_EQ(game.toasts(), std::vector<std::string>{"Event time is over!"});
}

// The player leaves a game's instructions or its start button open until the next event, which has another game.
TEST(MetaGameScreens, StartNoGameOfAnEarlierEvent) {
    MiniGameRig game(1);
    int64_t later = 0;
    const auto openNextEvent = [&](int32_t turn, const char* button, const char* title) {
        // The length of the current event is added before enter() replaces it, so this is the sum
        // of the events passed so far.
        later += event().config->getEndTime() - event().config->getStartTime();
        MiniGameRig::enter(turn, later);
        event().markSeenInEvent(FutureEventTypes::miniGameBuyInSeen);
        // This button still belongs to the popup of the earlier event.
        game.tap(button);
        game.advance(2);
        EXPECT_EQ(game.open(PopupIDs::MINI_GAME_BUY_IN_POPUP), 1) << button;
        EXPECT_EQ(game.popups(), 1) << button;
        EXPECT_EQ(event().getActiveMiniGameName(), title);
        // Without the returned key the count would be 3.
        EXPECT_EQ(event().getNumOfUserKeys(), 4) << "the player must get their key back";
    };
    MiniGameRig::screens().clickOnPlayGameButton();
    game.advance(1);
    openNextEvent(2, "center_button", "Match Cards");

    // With this mark the play button leads straight to the start button of the game. The third
    // game has no such mark, so its instructions are tapped away first.
    event().markSeenInEvent(FutureEventTypes::matchCardsSeen);
    game.tap("play_game_button");
    game.advance(4);
    openNextEvent(3, "start_game_button", "Best Five Cards");

    game.tap("play_game_button");
    game.advance(1);
    game.tap("center_button");
    game.advance(1);
    openNextEvent(1, "start_game_button", "Zeviv Udazo");
}

TEST(MetaGameScreens, ShowThePointsAndTheTrophyOfAGame) {
    MiniGameRig game(1, {.draws = true});
    event().markSeenInEvent(FutureEventTypes::miniGameBuyInSeen);
    event().config->trophyPointsForTrophy = 100;
    MiniGameRig::screens().showMiniGameBuyInPopup(true);
    // 80 points before the game plus 30 earned make 110, which passes the 100 needed, so a trophy
    // follows. The popup must already be open to receive the signal.
    SignalManager::onTrophyPointsProgress(80, 30, 100);
    game.advance(1);
    EXPECT_NEAR(percent(game), 80, 0.1);
    game.tap("close_button");
    game.advance(1);
    EXPECT_EQ(game.popups(), 1) << "the points must be shown first";
    game.advance(2.5);
    game.savePicture("mini_games_points");
    game.advance(1);
    game.savePicture("mini_games_trophy");
    EXPECT_EQ(game.popups(), 2) << "the trophy must be shown";
    game.tap("center_button");
    game.advance(1);
    EXPECT_TRUE(game.shows("scroll_view_all")) << "the player's trophies must be shown";
}

// The next event begins while the popup shows the points of the last game.
TEST(MetaGameScreens, ShowAWonTrophyBeforeTheNextEvent) {
    MiniGameRig game;
    event().markSeenInEvent(FutureEventTypes::miniGameBuyInSeen);
    MiniGameRig::screens().showMiniGameBuyInPopup(true);
    SignalManager::onTrophyPointsProgress(80, 30, 100);
    game.advance(1);
    MiniGameRig::enter(2, event().config->getEndTime() - event().config->getStartTime());
    // Seen marks belong to one event, so the new one needs its own; otherwise its introduction
    // would come first.
    event().markSeenInEvent(FutureEventTypes::miniGameBuyInSeen);
    game.advance(5);
    EXPECT_EQ(game.popups(), 2) << "the trophy must be shown";
    game.tap("center_button");
    game.advance(3);
    EXPECT_TRUE(game.shows("scroll_view_all")) << "the player's trophies must be shown";
    game.tap("close_button");
    game.advance(3);
    EXPECT_EQ(game.popups(), 1);
    EXPECT_TRUE(game.shows("event_name_" + EGameId_toString(EGameId::matchCardsMiniGame)));
}

// The event ends while the player reads the result of the game that has won the trophy.
TEST(MetaGameScreens, ShowAWonTrophyAfterTheEvent) {
    MiniGameRig game;
    // Credits enough points for a whole trophy at once. The result carries the end of its own
    // event, which stays valid below when the manager moves on to another event.
    const TrophyPoints points = event().creditGame(event().config->trophyPointsForTrophy, {}, ECurrencySource::UNKOWN);
    MiniGameRig::setServerTime(points.eventEnd + 1);
    MiniGameRig::screens().leaveGame(nullptr, points);
    game.advance(1);
    EXPECT_EQ(game.popups(), 1) << "the trophy must be shown";
    MiniGameRig::enter(2, points.eventEnd - event().config->getStartTime());
    // The first trophy popup is still open, so the count rises from 1 to 3: the popup of the next
    // event and the second trophy are added.
    MiniGameRig::screens().leaveGame(nullptr, points);
    game.advance(1);
    EXPECT_EQ(game.popups(), 3) << "the trophy must be shown above the next event";
    EXPECT_EQ(game.open(PopupIDs::MINI_GAME_BUY_IN_POPUP), 0);
}

// If the announced points never arrive, the player must still be able to close the popup.
TEST(MetaGameScreens, CanBeClosedIfNoPointsArrive) {
    MiniGameRig game(1, {.draws = true});
    event().markSeenInEvent(FutureEventTypes::miniGameBuyInSeen);
    MiniGameRig::screens().showMiniGameBuyInPopup(true);
    // By now the popup must have given up waiting. While points are being shown, a tap after 1
    // second is still refused, as the test of the points and the trophy checks.
    game.advance(5.1);
    game.tap("close_button");
    game.advance(1);
    EXPECT_EQ(game.popups(), 0);
}

TEST(MetaGameScreens, ShowTheProgressOfTheKeyAtTheTable) {
    MiniGameRig game(1, {.draws = true});
    // Animations are counted as children of the toast layer, relative to the number at the start.
    const auto children = [&] { return game.toastLayer()->children().size(); };
    const size_t before = children();
    MiniGameRig::screens().showSingleKeyProgressAnimation(40, 30, 0, 2);
    EXPECT_EQ(children(), before);
    // A win can fill several keys, and another can follow while the first is still being shown.
    event().increaseSingleKeyProgress(MiniGameRig::trophy, 40, event().config->getEndTime());
    game.advance(4);
    EXPECT_EQ(children(), before);
    event().increaseSingleKeyProgress(MiniGameRig::trophy, 70, event().config->getEndTime());
    game.advance(1);
    game.savePicture("mini_games_key_at_table");
    // This comes 1 second into the previous animation. 1.5 seconds later both must exist side by
    // side, so the second must not replace the first.
    event().increaseSingleKeyProgress(MiniGameRig::trophy, 5, event().config->getEndTime());
    game.advance(1.5);
    EXPECT_EQ(children(), before + 2);
    EXPECT_EQ(PlayerAtScreen::textsOn(game.toastLayer()->children().back()).empty(), false);
    game.advance(6);
    EXPECT_EQ(children(), before) << "each animation must remove itself";
}
