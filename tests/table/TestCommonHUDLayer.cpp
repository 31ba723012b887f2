/*
 * Checks the layer of controls and notices around a table: waiting signs, the chat button, the
 * questions before leaving, connection trouble, friend requests and the fame bar. A test seats the
 * player through TableRig, feeds in table states, balances or notifications, lets time pass and
 * then reads the nodes by name. Several notices depend on time or on an open popup, so the order
 * of the steps and the length of the pauses are part of what is tested. Tournament tests choose
 * their game classes with use before they sit down.
 */
#include "Classes/shell/GameApp.h"
#include "Classes/social/ClientSocialDataManager.h"
#include "Classes/table/AppSpecificSignalManager.h"
#include "Classes/table/CommonHUDLayer.h"
#include "Classes/table/InGameSettingsPopup.h"
#include "Classes/ui/popups/CounterControllerNode.h"
#include "app_core/events/SignalManager.h"
#include "app_core/http/GameHttpHelper.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/LoadingBar.h"
#include "tests/table/TableRig.h"
#include "zvui/GenericTwoButtonPopupV2.h"

using ActionType = VadBetActionClass::ActionType;

TEST(CommonHUDLayer, ExplainsWhyThePlayerHasToWait) {
    constexpr const char* nextRound = "Please wait for the next round";
    constexpr const char* morePlayers = "Waiting for more players to join";
    constexpr const char* locked = "All seats are taken. Here we go";
    const struct {
        EGameId game;
        int32_t phase;
        // The player's last action. Without a value, they have no hand.
        std::optional<ActionType> action;
        // Null if the waiting sign must stay hidden.
        const char* sign;
    } cases[] = {
        {EGameId::POKER, 2020, ActionType::CALL, nullptr},      {EGameId::POKER, 2020, ActionType::SIT_OUT, nextRound},
        {EGameId::POKER, 2020, std::nullopt, nextRound},        {EGameId::POKER, 2003, ActionType::NONE, nullptr},
        {EGameId::SITNGO, 2003, ActionType::NONE, morePlayers}, {EGameId::SITNGO, 2006, ActionType::NONE, locked},
        {EGameId::SITNGO, 2020, std::nullopt, nullptr},
    };
    TableRig rig;
    rig.use<SampleCardLayer, SampleHUDLayer, SitNGoGameManager>(EGameId::SITNGO);
    for (const auto& each : cases) {
        // Each row gets a new state, because the lines below change its first hand or remove the
        // player's own.
        const auto state = TableRig::state(2, each.phase);
        if (each.action)
            state->hands[0]->betStates[0] = *each.action;
        else
            state->removeHandWithId(ScriptedServer::clientSid);
        rig.sitDown(2, state, each.game);
        // The sign depends on the game as well as on the hand: in phase 2020, a player without a
        // hand sees the sign for the next round in POKER, but none in SITNGO.
        ASSERT_EQ(rig.shows("wait_next_round_node"), each.sign != nullptr) << each.phase;
        if (each.sign) {
            EXPECT_EQ(PlayerAtScreen::textsOn(rig.node("wait_next_round_node")).front(), each.sign);
        }
    }
}

TEST(CommonHUDLayer, ChatButtonPausesAfterAMessage) {
    TableRig rig;
    rig.sitDown(2, TableRig::state(2));
    // The line carries the player's own id, so it counts as something they have just said.
    rig.cards().onChatMessageFromServer("Nice Hand", ScriptedServer::clientSid);
    rig.advance(0.1);
    rig.tap("chat_button");
    EXPECT_EQ(rig.popups(), 0);
    // Together with the tenth of a second above, 5.1 seconds have passed since the message, and
    // the button works again.
    rig.advance(5);
    rig.tap("chat_button");
    EXPECT_EQ(rig.popups(), 1);
}

TEST(CommonHUDLayer, AsksBeforeThePlayerLeaves) {
    TableRig rig;
    rig.sitDown(2, TableRig::state(2));
    rig.back();
    EXPECT_EQ(rig.text("title_label"), "Leave Table?");
    // The right button means staying and leaves the table as it was; the left one, tapped further
    // down, leads to the main menu and ends the table.
    rig.tap("right_button");
    rig.advance(1);
    EXPECT_EQ(rig.popups(), 0);
    EXPECT_EQ(rig.scenes().getCurrentScene(), SceneEnum::IN_GAME);
    rig.back();
    rig.tap("left_button");
    EXPECT_EQ(rig.scenes().getCurrentScene(), SceneEnum::MAIN_MENU);
    EXPECT_FALSE(rig.table());
}

// The tournament begins and takes the entry fee while the player hesitates.
TEST(CommonHUDLayer, WarnsOfALossThatArisesWhileItAsks) {
    TableRig rig;
    rig.use<SampleCardLayer, SampleHUDLayer, SitNGoGameManager>(EGameId::SITNGO);
    TableRig::scenes().setBuyInAmount(20'000);
    rig.sitDown(2, TableRig::state(2, PokerPhase::filling), EGameId::SITNGO);
    rig.back();
    // While the tournament is still filling, leaving costs nothing, so the question comes without
    // a note.
    EXPECT_FALSE(rig.shows("note_label"));
    // Changes the phase while the question is still open, so the answer below was given to a
    // question that no longer tells the whole truth.
    rig.see(TableRig::state(2, PokerPhase::locked));
    // This tap would have left the table a moment ago. Now it must only bring up the warning, with
    // the table still there; it takes another tap to leave.
    rig.tap("left_button");
    rig.advance(1);
    ASSERT_TRUE(rig.table());
    EXPECT_EQ(rig.text("note_label"), "Your entry of 20,000 is lost");
    rig.tap("left_button");
    EXPECT_FALSE(rig.table());
}

TEST(CommonHUDLayer, AsksBeforeAClosedWindowCostsTheEntry) {
    TableRig rig;
    GameApp app;
    rig.use<SampleCardLayer, SampleHUDLayer, SitNGoGameManager>(EGameId::SITNGO);
    TableRig::scenes().setBuyInAmount(20'000);
    rig.sitDown(2, TableRig::state(2, PokerPhase::locked), EGameId::SITNGO);
    app.onCloseWindow();
    rig.advance(1);
    EXPECT_EQ(rig.text("note_label"), "Your entry of 20,000 is lost");
    // Declining ends this attempt to close the window. The next attempt must therefore ask again,
    // instead of counting as a confirmation.
    rig.tap("right_button");
    rig.advance(1);
    app.onCloseWindow();
    EXPECT_EQ(rig.popups(), 1) << "a new attempt to close the window needs a new question";
    // Comes directly after the call that opened the question, like the second half of a double
    // click, so it is ignored. The same call counts as a confirmation once a second has passed.
    app.onCloseWindow();
    EXPECT_FALSE(engine::isQuitting()) << "a double click must not end the game before the question can be read";
    rig.advance(1);
    app.onCloseWindow();
    EXPECT_TRUE(engine::isQuitting()) << "closing the window again must end the game";
}

TEST(CommonHUDLayer, ShowsThatTheServerIsUnresponsive) {
    TableRig rig;
    rig.server.manners = ScriptedServer::EManners::SILENT;
    rig.open();
    // The limit for connecting lies between the two checks: at 29 seconds the popup is still open,
    // at 33 it has given way to the reconnection sign.
    rig.advance(29);
    EXPECT_EQ(rig.popups(), 1) << "the player must see that the app is connecting";
    EXPECT_FALSE(rig.shows("reconnection_node"));
    rig.advance(4);
    EXPECT_EQ(rig.popups(), 0) << "the player must be able to reach the menu";
    EXPECT_TRUE(rig.shows("reconnection_node"));
}

TEST(CommonHUDLayer, ShowsFriendRequestsAndHistory) {
    TableRig rig;
    rig.sitDown(2, TableRig::state(2));
    EXPECT_FALSE(rig.shows("notif_icon"));
    EXPECT_FALSE(rig.shows("history_button"));
    const auto sender = std::make_shared<ClientInfo>();
    sender->name = "Maximiliane Muster";
    // Opens the question about leaving, so that the friend request arrives while a popup is on the
    // screen. The notice has to wait until the popup is closed.
    rig.back();
    rig.scenes().getCommonHUDLayer()->onFriendRequestNotification(sender);
    AppSpecificSignalManager::setHistoryButtonVisible(true);
    const auto told = [&] {
        rig.advance(1);
        return PlayerAtScreen::textsOn(rig.toastLayer());
    };
    EXPECT_EQ(told(), std::vector<std::string>{}) << "while a popup is open, the time of the turn is shown there";
    rig.tap("right_button");
    // The name is cut to 12 characters, the space included, before the dots.
    EXPECT_EQ(told(), std::vector<std::string>{"You received a friend request from Maximiliane ..."});
    EXPECT_TRUE(rig.shows("notif_icon"));
    EXPECT_TRUE(rig.shows("history_button"));
    SignalManager::onFriendRequestSubmittedToRestServer(502, false);
    EXPECT_EQ(told(), std::vector<std::string>{"Error Occurred!"});
}

TEST(CommonHUDLayer, MarksFriendRequestsUntilTheyAreAnswered) {
    TableRig rig;
    engine::http().setAnswer([](const engine::RefPtr<engine::HttpRequest>& request) {
        return engine::make<engine::HttpResponse>(request, 200, R"([{"userId":7,"name":"Asha"}])");
    });
    ClientSocialDataManager& friends = ClientSocialDataManager::getInstance();
    friends.refreshFriendRequestListIfNeeded();
    // The friend requests must have been loaded before the player sits down, since the icon is
    // expected from the start.
    EXPECT_TRUE(engine::testing::stepUntil([] { return GameHttpHelper::inst().isIdle(); }));
    rig.sitDown(2, TableRig::state(2));
    EXPECT_TRUE(rig.shows("notif_icon"));
    InGameSettingsPopup::show();
    rig.advance(1);
    // Searches only within the popup, because the layer behind it has a node with the same name.
    EXPECT_TRUE(ZvUI::findNodeWithName(rig.topPopup(), "notif_icon")->visible());
    rig.back();
    friends.respondToFriendRequest(7, false);
    rig.advance(1.1);
    EXPECT_FALSE(rig.shows("notif_icon"));
}

// The fame bar grows when the player gets points. At the end of a level it first fills up, then it starts again with
// the next level.
TEST(CommonHUDLayer, FameBarFillsUpLevelByLevel) {
    TableRig rig;
    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    // Sets the total, not a gain: have(60'000) after have(40'000) means 20,000 new points.
    const auto have = [&](int64_t points) {
        wallet.setUserBalance(ECurrency::FAMEPOINTS, points, ECurrencySource::POKER_POT_WIN);
    };
    // The first level ends at 99,999, the second begins after it and ends at 249,999.
    have(40'000);
    rig.sitDown(2, TableRig::state(2));
    const auto percent = [&] { return static_cast<engine::LoadingBar*>(rig.node("fame_progress"))->percent(); };
    // 40,000 of the 100,000 points of the first level are 40 percent.
    EXPECT_NEAR(percent(), 40, 0.1);
    EXPECT_EQ(rig.text("points_label"), "40,000 / 100K");
    have(60'000);
    rig.advance(3);
    EXPECT_NEAR(percent(), 60, 0.1);
    EXPECT_EQ(rig.text("points_label"), "60,000 / 100K");
    for (const auto& [badge, opacity] :
         {std::pair{"panel_badge_holder1", 255}, {"panel_badge_holder2", 0}, {"panel_badge_holder3", 0}})
        EXPECT_EQ(rig.node(badge)->opacity(), opacity) << badge;

    have(115'000);
    rig.advance(1.9);
    // Less than two seconds after the jump the bar still belongs to the old level and its label
    // shows that level as complete.
    EXPECT_GT(percent(), 95) << "the bar must fill up the old level first";
    EXPECT_EQ(rig.text("points_label"), "100K / 100K");
    rig.advance(5);
    // The new level counts from its own start: 115,000 - 100,000 = 15,000 points, which is 10
    // percent of 150,000.
    EXPECT_NEAR(percent(), 10, 0.1);
    EXPECT_EQ(rig.text("points_label"), "15,000 / 150K");
    have(0);
    rig.advance(3);
    EXPECT_NEAR(percent(), 10, 0.1) << "a loss of points must not be shown";

    // A pot that brings two levels at once.
    have(115'000);
    rig.advance(8);
    have(1'000'000);
    rig.advance(1.9);
    // Even if the gain reaches beyond the next level, the bar first completes the level it is in.
    EXPECT_EQ(rig.text("points_label"), "150K / 150K");
}

// While a popup is open, the time left for the player's turn takes the notice's place.
TEST(CommonHUDLayer, LeagueNoticeIsHiddenWhileAPopupIsOpen) {
    TableRig rig;
    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    wallet.setUserBalance(ECurrency::FAMEPOINTS, 40'000, ECurrencySource::POKER_POT_WIN);
    rig.sitDown(2, TableRig::state(2));
    // The first balance was set before sitting down, so the bar starts from it. This one crosses
    // the end of the first level at the table, which brings up the league notice.
    wallet.setUserBalance(ECurrency::FAMEPOINTS, 115'000, ECurrencySource::POKER_POT_WIN);
    // Looks every tenth of a second, for up to ten seconds, so that the popup below opens while
    // the notice is still on the screen.
    for (int i = 0; i < 100 && !rig.shows("league_name_label"); ++i)
        rig.advance(0.1);
    ASSERT_TRUE(rig.shows("league_name_label"));
    const auto popup = zvui::GenericTwoButtonPopupV2::show({.title = "title", .text = "text"});
    rig.advance(0.1);
    EXPECT_FALSE(rig.shows("league_name_label"));
    popup->close(false);
    rig.advance(0.1);
    // The notice was only hidden, so it must be back as soon as the popup is closed.
    EXPECT_TRUE(rig.shows("league_name_label"));
}
