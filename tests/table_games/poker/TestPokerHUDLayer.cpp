/*
 * Checks what a player at a poker table is shown and what the client sends, from the buy-in after
 * a bankruptcy to phrases, stakes, history and popups. The tests describe the table as a
 * PokerMoment, hand it to the rig's show(), let time pass with advance() and then compare
 * messages, popups and texts. In BuyInTest the wallet comes first: setChips() fills it, table()
 * reads it for the next moment, and a bankruptcy notice followed by a moment without the player
 * sets off the buy-in. Wallet, settings and lobby amount are shared objects, so the tests set them
 * before that notice goes out.
 */
#include "Classes/buy_in/BuyInSettingsPopup.h"
#include "Classes/table/AppSpecificSignalManager.h"
#include "Classes/table/ChatListPopup.h"
#include "Classes/table/InGameGiftPopup.h"
#include "Classes/table/InGameSettingsPopup.h"
#include "Classes/ui/ProfilePicSprite.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppSettings.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/widgets/Button.h"
#include "tests/table_games/poker/PokerRig.h"

namespace {

using ActionType = VadBetActionClass::ActionType;
using Lines = std::vector<std::string>;

constexpr int64_t me = PokerRig::me;
constexpr int64_t ann = PokerRig::ann;

UserCurrencyManager& wallet() {
    return UserCurrencyManager::getInstance();
}

int64_t chipsOutside() {
    return wallet().getOutsideGameCurrency(ECurrency::COIN);
}

// Each test starts with the player seated at blinds of 50/100 and the display of the stakes gone,
// so that rig.popups() counts only what the test itself causes.
class BuyInTest : public testing::Test {
protected:
    BuyInTest() {
        // Wait, since the stakes are shown for the first seconds.
        rig.show(table(true));
        rig.advance(6);
    }
    // Sets the player's chips at the table and outside of it.
    void setChips(int64_t atTable, int64_t outside) {
        // The balance covers both places, so it's set first and the part at the table is split off
        // afterwards. With 4,000 at the table and 50,000 outside, the balance becomes 54,000.
        wallet().setUserBalance(ECurrency::COIN, atTable + outside, ECurrencySource::UNKOWN);
        wallet().initializeInGameCurrency(ECurrency::COIN, atTable);
    }
    // Sends the notice through the server, so that it arrives in order with the states.
    void tellBankrupt() { rig.server.send(MsgType::vadBankruptcyNotice); }
    // Ann always sits at the table. The player's chips are read from the wallet at the time of the
    // call, so setChips() has to come before it. Without the player, the moment is that of a room
    // in which they have lost their seat.
    static PokerMoment table(bool withMe, int64_t smallBlind = 50) {
        PokerMoment moment{.players = {{.id = ann}}, .smallBlind = smallBlind};
        if (withMe)
            moment.players.push_back({.id = me, .chips = wallet().getInGameCurrency(ECurrency::COIN)});
        return moment;
    }

    PokerRig rig;
};

TEST_F(BuyInTest, AutomaticBuyInFollowsThePlayersSettings) {
    struct Case {
        const char* title;
        bool automatic;
        int64_t left, outside, smallBlind, lobby;
        // The expected message, or the popup that opens.
        Lines sent;
        const char* popup;
    };
    // At blinds of 50/100 the table takes at most 20,000, so a choice of 40,000 is cut to that.
    // With a small blind of 10,000, a seat needs 10,001 chips: the 3,000 from the lobby are raised
    // to it, 4,000 chips left at the table reduce the buy-in to 6,001, and 5,000 chips outside
    // can't pay for it, so a popup opens instead.
    const Case cases[] = {
        {"the amount chosen in the lobby", true, 0, 50'000, 50, 10'000, {"buy-in 10000"}, ""},
        {"no more than the table's maximum", true, 0, 50'000, 50, 40'000, {"buy-in 20000"}, ""},
        {"enough for a seat", true, 0, 50'000, 10'000, 3'000, {"buy-in 10001"}, ""},
        {"the remaining chips count", true, 4'000, 50'000, 10'000, 3'000, {"buy-in 6001"}, ""},
        {"too few chips for a seat", true, 0, 5'000, 10'000, 3'000, {}, "Insufficient Chips"},
        {"hardly any chips", true, 0, 800, 50, 3'000, {}, "Insufficient Chips"},
        {"no amount was chosen in the lobby", true, 0, 50'000, 50, 0, {}, "PLAY"},
        {"the player wants to be asked", false, 0, 50'000, 50, 10'000, {}, "PLAY"},
    };
    const engine::Vec2 placeOfAnn = PokerRig::cards().getProfilePicWithHandId(ann)->position();
    for (const Case& one : cases) {
        SCOPED_TRACE(one.title);
        AppSettings::getInstance().setIsAutoBuyInOn(one.automatic);
        PokerRig::scenes().setBuyInAmount(one.lobby);
        setChips(one.left, one.outside);
        tellBankrupt();
        rig.show(table(true, one.smallBlind));
        // sent() returns only the messages since its previous call, so the check after the next
        // moment sees just what that moment has caused.
        EXPECT_EQ(rig.sent(), Lines{}) << "the player's last hand is still shown";
        rig.show(table(false, one.smallBlind));
        EXPECT_EQ(rig.sent(), one.sent);
        // The player is notified of an automatic buy-in. The table doesn't turn, so Ann stays on the player's left.
        EXPECT_EQ(std::ranges::count_if(rig.textsOn(PokerRig::scenes().getToastLayer()),
                                        [](const auto& text) { return text.ends_with(" chips taken to the table"); }),
                  one.sent.size());
        EXPECT_EQ(PokerRig::cards().getProfilePicWithHandId(ann)->position(), placeOfAnn);
        EXPECT_EQ(rig.popups(), *one.popup ? 1 : 0);
        const Lines texts = rig.textsOn(rig.topPopup());
        EXPECT_EQ(std::ranges::count(texts, one.popup), *one.popup ? 1 : 0);
        // Without a buy-in, the wallet must be untouched and a popup is still open. It's removed
        // here, or the next case would count it as well.
        if (one.sent.empty()) {
            EXPECT_EQ(chipsOutside(), one.outside);
            PopupManager::getInstance()->removePopup(rig.topPopup());
        }
        // Puts the player back into a hand at the usual blinds, so that the next case can take the
        // seat away again. The wait is the same as in the constructor.
        rig.show(table(true));
        rig.advance(6);
    }
}

// One bankruptcy leads to one buy-in, even if the room repeats its notice or the player buys chips.
TEST_F(BuyInTest, EachBankruptcyLeadsToOneBuyIn) {
    AppSettings::getInstance().setIsAutoBuyInOn(false);
    PokerRig::scenes().setBuyInAmount(10'000);
    // With 500 chips at the table and no notice from the room, neither a new state nor a purchase
    // of 5,000 chips is a reason to ask for a buy-in.
    setChips(500, 50'000);
    rig.show(table(true));
    wallet().changeUserBalance(ECurrency::COIN, 5'000, ECurrencySource::RAGULAR_INAPP);
    rig.show(table(true));
    EXPECT_EQ(rig.popups(), 0) << "the player still plays";

    // Three notices follow for the same loss, two before the seat is gone and one while the popup
    // is already open. Together they must lead to a single popup.
    setChips(0, 50'000);
    tellBankrupt();
    tellBankrupt();
    rig.show(table(false));
    EXPECT_EQ(rig.popups(), 1);
    tellBankrupt();
    rig.show(table(false));
    rig.back();
    rig.advance(1);
    EXPECT_EQ(rig.popups(), 1) << "the back key must not close it, since the player has no chips";
    rig.tap("ok");
    rig.advance(1);
    const Lines sent = rig.sent();
    ASSERT_EQ(sent.size(), 1U);
    // The test doesn't choose the amount, so it takes it from the wallet. The message must name
    // the same amount, and exactly that much must be missing outside of the table.
    const int64_t bought = wallet().getInGameCurrency(ECurrency::COIN);
    EXPECT_EQ(sent.front(), "buy-in " + std::to_string(bought));
    EXPECT_EQ(chipsOutside(), 50'000 - bought);
    rig.tap("center_button");

    tellBankrupt();
    rig.show(table(false));
    rig.advance(1);
    EXPECT_EQ(rig.popups(), 0) << "the room hadn't received the buy-in yet";
    // A state with the player in it shows that the room has received the buy-in. Only from here on
    // does a notice mean a new bankruptcy; the one before still belonged to the old one.
    rig.show(table(true));
    tellBankrupt();
    rig.show(table(false));
    EXPECT_EQ(rig.popups(), 1) << "the player is out of chips again";
    rig.tap("ok");
    EXPECT_EQ(rig.sent(), Lines{}) << "the tap was meant for what the popup has just covered";

    // The same button works once the popup has been open for a moment, so the earlier tap was
    // ignored and not merely late.
    rig.advance(0.4);
    rig.tap("ok");
    rig.advance(1);
    EXPECT_EQ(rig.popups(), 1) << "a popup must ask the player to wait for the next round";
    rig.show(PokerMoment{.players = {{.id = me, .chips = 5'000}, {.id = ann}}, .turn = me});
    EXPECT_EQ(rig.popups(), 0) << "the popup must close when the player's turn begins";
}

// Its button leads to the lobby.
TEST_F(BuyInTest, AnOfferOfChipsIgnoresATapThatItHasCaught) {
    setChips(0, 800);
    tellBankrupt();
    rig.show(table(false));
    // The popup is tapped about 0.3 and 0.6 seconds after it has opened. The first tap must leave
    // the player in the game, the second must lead to the main menu, which also shows that the
    // popup has survived the first.
    for (const int scene : {SceneEnum::IN_GAME, SceneEnum::MAIN_MENU}) {
        rig.advance(0.3);
        rig.tap("center_button");
        EXPECT_EQ(PokerRig::scenes().getCurrentScene(), scene);
    }
}

// While there is no connection, no chips are taken to the table. The automatic buy-in follows once it is back.
TEST_F(BuyInTest, WaitsForTheConnection) {
    AppSettings::getInstance().setIsAutoBuyInOn(true);
    PokerRig::scenes().setBuyInAmount(10'000);
    setChips(0, 50'000);
    rig.show(table(true));
    tellBankrupt();
    rig.show(table(true));
    // The lock is taken before the connection breaks and held during the check. Otherwise the
    // client could be connected again before the wallet is looked at.
    std::unique_lock closed(rig.server.door);
    rig.server.breakOff();
    ASSERT_TRUE(PokerRig::waitFor([] { return !PokerRig::table()->canSend(); }));
    // The server can't deliver a state now, so the loss of the seat is written straight into the
    // table, and one step lets the game react to it.
    PokerRig::table()->currentGameState = table(false).state();
    engine::testing::step();
    EXPECT_EQ(chipsOutside(), 50'000);
    closed.unlock();
    ASSERT_TRUE(PokerRig::waitFor([] { return PokerRig::table()->canSend(); }));
    engine::testing::step();
    EXPECT_EQ(chipsOutside(), 40'000);
}

// The connection may break before the buy-in has reached the server. If it weren't sent again, the player would wait
// for a seat forever.
TEST_F(BuyInTest, RepeatsABuyInThatTheServerNeverReceived) {
    AppSettings::getInstance().setIsAutoBuyInOn(true);
    PokerRig::scenes().setBuyInAmount(10'000);
    setChips(0, 50'000);
    rig.show(table(true));
    tellBankrupt();
    rig.show(table(false));
    ASSERT_EQ(rig.sent(), Lines{"buy-in 10000"});

    // The server's record of the player decides. With 10,000 chips in it, the buy-in has arrived
    // and nothing is sent; with 0 it was lost, and the same message goes out again. Either way
    // 40,000 chips stay outside, since the wallet has already paid and must not pay twice.
    for (const int64_t chipsThere : {10'000, 0}) {
        ClientInfo record;
        record.sid = me;
        record.money = chipsThere;
        flatbuffers::FlatBufferBuilder answer;
        answer.Finish(record.serializeToFlatBuffer(answer, false));
        rig.server.send(MsgType::rfbclientidentity, answer);
        tellBankrupt();
        rig.show(table(false));
        EXPECT_EQ(rig.sent(), chipsThere > 0 ? Lines{} : Lines{"buy-in 10000"});
        EXPECT_EQ(chipsOutside(), 40'000);
    }
}

TEST(PokerHUDLayer, ChatPhrasesMatchTheResultOfTheHand) {
    // The cards are the same in all cases, so the phrase can depend only on both actions and on
    // the chips won. Winning 200 after Ann has folded counts as a bluff, while winning 200 after
    // her call doesn't.
    const auto end = [](ActionType mine, int64_t won, ActionType others) {
        return PokerMoment{.phase = PokerPhase::result,
                           .players = {{.id = me, .action = mine, .cards = "As Ks", .won = won},
                                       {.id = ann, .action = others, .cards = "Qs Qd", .won = 0}},
                           .board = "Kh 9s 4d 4c 2h"};
    };
    const std::pair<PokerMoment, const char*> cases[] = {
        {end(ActionType::FOLD, -1, ActionType::CALL), "Glad I did fold!"},
        {end(ActionType::CALL, 0, ActionType::CALL), "Should've folded?"},
        {end(ActionType::CALL, 200, ActionType::FOLD), "I was Bluffing!"},
        {end(ActionType::CALL, 200, ActionType::CALL), "That's how you play!"},
    };
    PokerRig rig;
    for (const auto& [moment, phrase] : cases) {
        rig.show(moment);
        rig.advance(5);
        Lines titles;
        for (const auto& child : PokerRig::hud().children())
            if (const auto* button = dynamic_cast<const engine::Button*>(child.get()))
                titles.push_back(button->title());
        EXPECT_TRUE(std::ranges::count(titles, phrase)) << phrase;
        rig.advance(6);
    }
}

// The like button appears once for each hand that somebody else has won, even if the server repeats the result.
TEST(PokerHUDLayer, OffersToLikeTheWinnersOnce) {
    // Nobody is given any chips, so the winner follows from the cards alone. With Js Td the player
    // has only the fours on the board and loses to Ann's queens and fours; with As Kd they have
    // kings and fours and beat her.
    const auto end = [](const char* mine) {
        return PokerMoment{.phase = PokerPhase::result,
                           .players = {{.id = me, .cards = mine, .won = 0}, {.id = ann, .cards = "Qs Qd", .won = 0}},
                           .board = "Kh 9s 4d 4c 2h"};
    };
    PokerRig rig;
    rig.server.send(TableRig::clients(2));
    engine::Node* like = nullptr;
    for (const auto& child : PokerRig::hud().children())
        if (auto* button = dynamic_cast<engine::Button*>(child.get()); button && button->title().ends_with("Winners"))
            like = button;
    ASSERT_TRUE(like);
    const auto isOfferedAfter = [&](const PokerMoment& moment) {
        rig.show(moment);
        rig.advance(5);
        // The button exists all the time and waits beyond the right edge of the screen, so its
        // position tells whether it's offered, not its existence.
        return like->position().x < rig.size().width;
    };
    EXPECT_TRUE(isOfferedAfter(end("Js Td")));
    engine::testing::tap(like);
    EXPECT_FALSE(isOfferedAfter(end("Js Td"))) << "the same result";
    // This moment separates the hands. The result after it is therefore a new one, and the button
    // stays away because of the cards, not because of a repetition.
    EXPECT_FALSE(isOfferedAfter({.phase = PokerPhase::betweenHands, .players = {{.id = me}}}));
    EXPECT_FALSE(isOfferedAfter(end("As Kd"))) << "the player's own hand is the best";
}

TEST(PokerHUDLayer, ShowsTheStakesAndTheirChanges) {
    PokerRig rig;
    PokerMoment moment{.players = {{.id = me, .chips = 5'000}, {.id = ann, .bet = 100}}, .turn = me, .currentBet = 100};
    rig.show(moment);
    EXPECT_EQ(rig.text("text2"), "Blinds: 50/100");
    // The limits are 20 and 200 big blinds: with a big blind of 100, that's 2,000 and 20,000.
    EXPECT_EQ(rig.text("text4"), "2,000/20,000");
    rig.advance(1);
    engine::testing::tap(ZvUI::findNodeWithName(&PokerRig::hud(), "call"));
    EXPECT_EQ(rig.sent(), Lines{"bet 3 100"}) << "the popup must not block the button";
    rig.advance(5);
    EXPECT_EQ(rig.popups(), 0);

    moment.smallBlind = 100;
    moment.turn = ann;
    rig.show(moment);
    rig.advance(0.5);
    EXPECT_EQ(rig.textsOn(PokerRig::scenes().getToastLayer()), Lines{"Blinds are now 100/200"});
    AppSpecificSignalManager::onHUDInfoClick();
    rig.advance(1);
    EXPECT_EQ(rig.text("small_blind_label") + " " + rig.text("big_blind_label"), "100 200");
    EXPECT_EQ(rig.textsOn(PokerRig::scenes().getToastLayer()), Lines{}) << "the message would cover the popup";
}

TEST(PokerHUDLayer, HistoryButtonShowsTheLastHand) {
    PokerRig rig;
    // Records each signal in order, so that a repeated one would show up as an additional entry.
    // It's declared before the connection, whose handler writes to it, and so is destroyed after
    // it.
    std::vector<bool> pointer;
    const ScopedConnection connection =
        AppSpecificSignalManager::setHistoryPointerVisible.connect([&](bool visible) { pointer.push_back(visible); });
    rig.show(PokerMoment{.players = {{.id = me}}});
    EXPECT_FALSE(rig.shows("history_button"));
    rig.server.send(TableRig::clients(2));
    // Ann's nines make a full house with the nine and the two fours on the board, while the player
    // has only kings and fours. The text at the end thus proves that her hand from the first
    // result is kept, although the second result no longer contains her.
    PokerMoment end{.phase = PokerPhase::result,
                    .players = {{.id = me, .cards = "As Ks", .won = 0}, {.id = ann, .cards = "9h 9d", .won = 100}},
                    .board = "Kh 9s 4d 4c 2h"};
    rig.show(end);
    // The winner leaves, and the server sends the result again.
    end.players.pop_back();
    rig.show(end);
    rig.show(PokerMoment{.phase = PokerPhase::betweenHands, .players = {{.id = me}}});
    rig.advance(6);
    EXPECT_EQ(pointer, std::vector{true});
    rig.tap("history_button");
    rig.advance(1);
    EXPECT_EQ(pointer, (std::vector{true, false}));
    EXPECT_EQ(rig.text("hand_name"), "Full House");
}

// Popups with information close when it's the player's turn. A question, for instance about new chips, stays until it's
// answered.
TEST(PokerHUDLayer, InfoPopupsCloseForThePlayersTurn) {
    PokerRig rig;
    PokerMoment moment{
        .players = {{.id = me, .chips = 5'000}, {.id = ann, .bet = 100}}, .turn = ann, .currentBet = 100};
    // A finished hand comes first, so that the history has something to show when it's opened
    // below.
    rig.show(PokerMoment{.phase = PokerPhase::result,
                         .players = {{.id = me}, {.id = ann, .cards = "9h 9d", .won = 100}},
                         .board = "Kh 9s 4d 4c 2h"});
    rig.show(moment);
    rig.advance(12);
    // This popup is the question; the six opened after it only inform. Of the seven, it must be
    // the only one left once the turn has come.
    BuyInSettingsPopup::show("", EGameId::POKER, EGameVariation::NONE, EConnectionMode::ONLINE, 50'000, 20'000, 2'000);
    AppSpecificSignalManager::onHUDHistoryButtonClick();
    AppSpecificSignalManager::onHUDInfoClick();
    AppSpecificSignalManager::onHUDFriendsButtonClick();
    AppSpecificSignalManager::onHUDHandRankingClick();
    InGameGiftPopup::show(PokerRig::table()->getClientInfo());
    PopupManager::getInstance()->addPopup(ChatListPopup::create());
    rig.show(moment);
    rig.advance(0.5);
    ASSERT_EQ(rig.popups(), 7);
    moment.turn = me;
    rig.show(moment);
    rig.advance(0.1);
    EXPECT_EQ(rig.popups(), 1);
    PopupManager::getInstance()->removePopup(rig.topPopup());

    // The player opens a popup with information during their turn, which takes 15 seconds.
    AppSpecificSignalManager::onHUDHandRankingClick();
    // The turn has already begun and just goes on. After a little more than 5 of its 15 seconds,
    // less than 10 are left, which is shown as 9, and the popup may still stay. Three seconds
    // later, both the popup and the countdown must be gone.
    rig.show(moment);
    rig.advance(5);
    EXPECT_EQ(rig.popups(), 1);
    EXPECT_EQ(rig.textsOn(PokerRig::scenes().getToastLayer()), Lines{"Your turn: 9 s"});
    rig.advance(3);
    EXPECT_EQ(rig.popups(), 0);
    EXPECT_EQ(rig.textsOn(PokerRig::scenes().getToastLayer()), Lines{});
}

// If the player has begun to type a message, they can finish it. They see how much time is left.
TEST(PokerHUDLayer, ChatStaysOpenWhileThePlayerTypes) {
    PokerRig rig;
    PokerMoment moment{.players = {{.id = me}, {.id = ann}}, .turn = ann};
    AppSettings::getInstance().setIsSafeChatOn(false);
    // The first pass only taps the text field, which isn't enough to keep the chat open. In the
    // second, a single letter is. Half a second into the turn 14.5 seconds are left, and the
    // message rounds them down to 14.
    for (const std::string typed : {"", "g"}) {
        moment.turn = ann;
        rig.show(moment);
        rig.advance(8);
        PopupManager::getInstance()->addPopup(ChatListPopup::create());
        rig.advance(1);
        rig.tap("text_field_bg_button");
        engine::testing::type(typed);
        moment.turn = me;
        rig.show(moment);
        rig.advance(0.5);
        EXPECT_EQ(rig.popups(), typed.empty() ? 0 : 1);
        EXPECT_EQ(rig.textsOn(PokerRig::scenes().getToastLayer()), typed.empty() ? Lines{} : Lines{"Your turn: 14 s"});
    }
}

TEST(PokerHUDLayer, WarnsOfTheBetLostByLeaving) {
    PokerRig rig;
    PokerMoment moment{.players = {{.id = me, .bet = 100, .totalBet = 100}, {.id = ann, .bet = 300, .totalBet = 300}},
                       .turn = me,
                       .currentBet = 300};
    // The popup is removed after each question, so that the next one is built from the current
    // moment. The moment is captured by reference, so the fold set between the two calls takes
    // effect. A note that isn't shown counts as empty.
    const auto ask = [&rig, &moment] {
        rig.show(moment);
        InGameSettingsPopup::showQuitPopup();
        const std::string note = rig.shows("note_label") ? rig.text("note_label") : "";
        PopupManager::getInstance()->removePopup(rig.topPopup());
        return note;
    };
    EXPECT_EQ(ask(), "What you have bet stays in the pot");
    moment.players[0].action = ActionType::FOLD;
    EXPECT_EQ(ask(), "");
}

} // namespace
