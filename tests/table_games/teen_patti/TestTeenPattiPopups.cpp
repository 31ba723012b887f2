/*
 * Checks the popups of a table: side show requests, the warning about low chips, the rules of the
 * variation, and the purchase of chips. The tests show one state after another and count the open
 * popups and the messages sent, since a popup has to open once, close by itself when it's
 * outdated, and ignore input that came too early. The tests about buying share a fixture that sets
 * the wallet and the table to matching amounts. They also check that chips are neither lost nor
 * counted twice while the server is behind.
 */
#include "Classes/table/AppSpecificSignalManager.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/device/Java.h"
#include "tests/table_games/teen_patti/TeenPattiRig.h"

namespace {

using ActionType = VadBetActionClass::ActionType;
using Lines = std::vector<std::string>;

constexpr int64_t me = TeenPattiRig::me;
constexpr int64_t ann = TeenPattiRig::ann;
constexpr int64_t bob = TeenPattiRig::bob;

UserCurrencyManager& wallet() {
    return UserCurrencyManager::getInstance();
}

// In a side show, the one who asks has the turn, and the one who is asked is in sideShow. -1
// stands for nobody.
TeenPattiMoment round(int32_t phase, int64_t asking = -1, int64_t asked = -1) {
    return {.phase = phase,
            .players = {{.id = me, .seen = true, .cards = "As Ks 9d"},
                        {.id = ann, .seen = true, .cards = "2s 3s 5c"},
                        {.id = bob, .seen = true, .cards = "2h 3h 5d"}},
            .turn = asking,
            .sideShow = asked};
}

TEST(TeenPattiPopups, OnlyTheAskedPlayerSeesASideShowRequest) {
    TeenPattiRig rig;
    rig.server.send(TableRig::clients(3));
    rig.settleIn(round(TeenPattiPhase::betting, ann));
    // 207 accepts the side show and 208 declines it. A case without a button uses the back key,
    // which has to decline as well.
    const struct {
        const char* button;
        const char* sent;
    } answers[] = {{"left_button", "bet 207 0"}, {"right_button", "bet 208 0"}, {nullptr, "bet 208 0"}};
    for (const auto& [button, sent] : answers) {
        rig.show(round(TeenPattiPhase::sideShowAsked, ann, me));
        EXPECT_EQ(rig.text("title_label"), "Side Show Requested");
        EXPECT_TRUE(rig.text("center_label").starts_with("Oleksandra "));
        rig.show(round(TeenPattiPhase::sideShowAsked, ann, me));
        EXPECT_EQ(rig.popups(), 1) << "a repeated request must not open a second popup";
        rig.back();
        EXPECT_EQ(rig.sent(), Lines{}) << "the key was meant for what the popup has just covered";
        // The popup accepts input only after it has been open for a while.
        rig.advance(1);
        if (button)
            rig.tap(button);
        else
            rig.back();
        rig.advance(1);
        EXPECT_EQ(rig.sent(), Lines{sent});
        EXPECT_EQ(rig.popups(), 0);
        // Leaving the phase ends the request. Without this, the next case would look like a
        // repetition of the same request, which opens no popup.
        rig.show(round(TeenPattiPhase::betting, ann));
    }
    rig.show(round(TeenPattiPhase::sideShowAsked, me, bob));
    EXPECT_EQ(rig.popups(), 0) << "no popup may open if the player asks";
    rig.show(round(TeenPattiPhase::betting, ann));
    rig.show(round(TeenPattiPhase::sideShowAsked, ann, bob));
    EXPECT_EQ(rig.popups(), 0) << "no popup may open if others ask each other";

    // The player's response is lost with the connection, so they are asked again.
    rig.show(round(TeenPattiPhase::betting, ann));
    rig.show(round(TeenPattiPhase::sideShowAsked, ann, me));
    rig.advance(1);
    // While the test holds this lock, the client can't connect again, so the tap below surely
    // happens without a connection.
    std::unique_lock closed(rig.server.door);
    rig.server.breakOff();
    ASSERT_TRUE(rig.waitFor([&] { return !rig.table()->canSend(); }));
    rig.tap("right_button");
    closed.unlock();
    ASSERT_TRUE(rig.waitFor([&] { return rig.table()->canSend(); }));
    rig.advance(1);
    // The answer is lost for good: it isn't sent later, when the connection is back.
    EXPECT_EQ(rig.sent(), Lines{});
    // The state is the same as before the interruption, but this time it has to open the popup
    // again, because the room is still waiting.
    rig.show(round(TeenPattiPhase::sideShowAsked, ann, me));
    EXPECT_EQ(rig.popups(), 1);
    rig.advance(1);
    rig.tap("right_button");
    EXPECT_EQ(rig.sent(), Lines{"bet 208 0"});

    // If the player is too slow, the room decides for them.
    rig.show(round(TeenPattiPhase::betting, ann));
    rig.show(round(TeenPattiPhase::sideShowAsked, ann, me));
    rig.advance(1);
    // The request is over, so the popup closes and must not send an answer of its own.
    rig.show(round(TeenPattiPhase::sideShowAccepted, ann, me));
    rig.advance(1);
    EXPECT_EQ(rig.popups(), 0);
    EXPECT_EQ(rig.sent(), Lines{});
}

TEST(TeenPattiPopups, WarnThePlayerIfChipsRunLow) {
    // The rows build on each other. The sign appears below 5,000 chips, so 4,999 is enough for it.
    // The popup waits until the player has packed, and it opens once: at 4,000 chips the sign is
    // still there, but the popup doesn't return.
    const struct {
        int64_t chips;
        ActionType action;
        const char* sign;
        int popups;
    } story[] = {
        {5'000, ActionType::PACK, "", 0},
        {4'999, ActionType::BLIND, "low_money chip_buy_button", 0},
        {4'999, ActionType::PACK, "low_money chip_buy_button", 1},
        {4'000, ActionType::PACK, "low_money chip_buy_button", 0},
        {9'000, ActionType::PACK, "", 0},
    };
    TeenPattiRig rig;
    const auto table = [](int64_t chips, ActionType action) {
        return TeenPattiMoment{.players = {{.id = me, .chips = chips, .action = action}, {.id = ann}, {.id = bob}},
                               .turn = ann};
    };
    rig.settleIn(table(9'000, ActionType::NONE));
    for (const auto& [chips, action, sign, popups] : story) {
        rig.show(table(chips, action));
        EXPECT_EQ(rig.shown({"low_money", "chip_buy_button"}), sign) << chips;
        EXPECT_EQ(rig.popups(), popups) << chips;
        // The popup is closed here, so that the next row counts only new ones.
        if (popups) {
            rig.advance(1);
            rig.tap("right_button");
            rig.advance(1);
        }
    }
}

TEST(TeenPattiPopups, ShowTheRulesOfTheVariation) {
    // The limit of 6,400 is for blind bets, and the popup shows what it means for a chaal: 2 *
    // 6,400 = 12,800, or 4 * 6,400 = 25,600 in the 4x variation.
    const struct {
        EGameVariation variation;
        const char* title;
        const char* chaal;
        bool clashes;
    } cases[] = {
        {EGameVariation::NONE, "TEEN PATTI", "12,800", false},
        {EGameVariation::TPT_MUFLIS, "MUFLIS", "12,800", false},
        {EGameVariation::TPT_999, "TEEN PATTI", "12,800", false},
        {EGameVariation::TPT_4xBLIND, "4x BLIND", "25,600", true},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.title);
        // Each case needs a new rig, because the rules are shown at the beginning of a visit.
        TeenPattiRig rig;
        const bool isNew = one.variation == EGameVariation::NONE;
        // The number of rounds won decides how long the rules stay open during the player's first
        // turn.
        GameUserPreferences::Inst().setIntegerForKey(GameUserPreferencesKeys::NUM_TIMES_TEENPATTI_WIN, isNew ? 0 : 2);
        TeenPattiMoment moment = round(TeenPattiPhase::betting, ann);
        moment.variation = one.variation;
        rig.show(moment);
        EXPECT_FALSE(rig.shows("chaal_limit")) << "the table still shows that it's looking for players";
        // Discards the sounds up to now, so that those returned below belong to the second state
        // alone.
        TeenPattiRig::heard();
        rig.show(moment);
        const Lines sounds = TeenPattiRig::heard();
        EXPECT_EQ(std::ranges::count(sounds, "sword-clash-03") > 0, one.clashes);
        EXPECT_EQ(rig.text("title_label"), one.title);
        EXPECT_EQ(rig.text("chaal_limit"), one.chaal);
        EXPECT_EQ(rig.text("blind_amount"), "4");
        // The player is the dealer, and nobody has to act yet.
        moment.turn = me;
        // The turn is already the player's, but outside of the betting phase that must not close
        // the rules.
        moment.phase = TeenPattiPhase::bootCollected;
        rig.show(moment);
        rig.advance(1);
        EXPECT_TRUE(rig.shows("chaal_limit"));
        // Now it's the player's turn. If they have never won a round, they get time to read.
        moment.phase = TeenPattiPhase::betting;
        rig.show(moment);
        // Without a win, the rules are still open at this point. For others they have already made
        // room for the buttons.
        rig.advance(5);
        EXPECT_EQ(rig.popups(), isNew ? 1 : 0);
        // After 9 in total, they are closed for new players, too, while the turn is still running.
        rig.advance(4);
        EXPECT_EQ(rig.popups(), 0);
        EXPECT_TRUE(rig.shows("button_pack"));

        AppSpecificSignalManager::onHUDHandRankingClick();
        EXPECT_EQ(rig.text("chaal_limit"), one.chaal);
        EXPECT_EQ(rig.text("pot_limit"), "100K");
        const engine::Node* trio = rig.node("hand_1");
        // In Muflis the order of the hands is reversed, so a trio has rank 6 instead of 1. Its
        // node is still called hand_1.
        const bool isTrioLast = one.variation == EGameVariation::TPT_MUFLIS;
        EXPECT_EQ(rig.textsOn(trio), (Lines{isTrioLast ? "6" : "1", "Trio"}));
        // The y axis points up, so a smaller y means that the trio is below the other hand.
        EXPECT_EQ(trio->position().y < rig.node("hand_6")->position().y, isTrioLast);
    }
}

// Buying chips

class TeenPattiChips : public testing::Test {
protected:
    TeenPattiChips() {
        // The game asks the platform whether it's online. The test answers yes, so the result
        // doesn't depend on the device.
        engine::java::answer("PlatformUtilities", "isConnectedToInternet",
                             [](const engine::java::Arguments&) -> engine::java::Value { return true; });
        rig.settleIn(table(true));
    }
    static void setChips(int64_t atTable, int64_t outside) {
        // The user's balance includes the chips at the table: 50 there and 30,000 outside make
        // 30,050. The second call then says how much of it is at the table.
        wallet().setUserBalance(ECurrency::COIN, atTable + outside, ECurrencySource::UNKOWN);
        wallet().initializeInGameCurrency(ECurrency::COIN, atTable);
    }
    // Without the player, the state has no hand for them, as after the room has taken their seat
    // away.
    static TeenPattiMoment table(bool withMe, int64_t chips = 20'000) {
        TeenPattiMoment moment{.players = {{.id = ann}, {.id = bob}}, .turn = ann};
        if (withMe)
            moment.players.push_back({.id = me, .chips = chips});
        return moment;
    }
    void goBroke(int64_t left, int64_t outside) {
        setChips(left, outside);
        rig.show(table(true, left));
        // The notice comes twice on purpose: the client must react to one bankruptcy only once.
        rig.server.send(MsgType::vadBankruptcyNotice);
        rig.server.send(MsgType::vadBankruptcyNotice);
        rig.show(table(false));
    }

    TeenPattiRig rig;
};

TEST_F(TeenPattiChips, BuyInIsSentOncePerBankruptcy) {
    goBroke(50, 30'000);
    // The buy-in is everything outside of the table. The 50 chips left at the table aren't part of
    // it.
    EXPECT_EQ(rig.sent(), Lines{"buy-in 30000"});
    rig.server.send(MsgType::vadBankruptcyNotice);
    // The player is still missing in this state, but their buy-in is on its way, so another one
    // would be a duplicate.
    rig.show(table(false));
    EXPECT_EQ(rig.sent(), Lines{}) << "the room hadn't received the buy-in yet";
    rig.show(table(true, 30'050));
    // The buy-in only moves chips: the total is still 50 + 30,000, and now all of it is at the
    // table.
    EXPECT_EQ(wallet().getUserBalance(ECurrency::COIN), 30'050);
    EXPECT_EQ(wallet().getInGameCurrency(ECurrency::COIN), 30'050);
}

// 50 chips at the table and 50 outside aren't enough for a seat with a boot of 100.
TEST_F(TeenPattiChips, AreOfferedForSaleIfThereAreTooFewForASeat) {
    goBroke(50, 50);
    EXPECT_EQ(rig.text("description_label"), "Would you like to buy some chips?");
    rig.server.send(MsgType::vadBankruptcyNotice);
    rig.show(table(false));
    // A further notice must not put a second offer on top of the first.
    EXPECT_EQ(rig.popups(), 1);
    rig.advance(0.4);
    rig.tap("buy_button");
    rig.advance(1);
    // Nothing may be sent while the shop is open, since there aren't enough chips for a buy-in
    // yet.
    EXPECT_EQ(rig.sent(), Lines{});

    // The shop closes automatically, and the player continues.
    wallet().changeUserBalance(ECurrency::COIN, 70'000, ECurrencySource::RAGULAR_INAPP);
    rig.advance(1);
    // The 50 chips that were outside and the 70,000 bought ones go to the table together.
    EXPECT_EQ(rig.sent(), Lines{"buy-in 70050"});
    EXPECT_EQ(rig.popups(), 0);
    EXPECT_EQ(TeenPattiRig::scenes().getCurrentGameId(), EGameId::TEENPATTI);
}

TEST_F(TeenPattiChips, DecliningToBuyReturnsToTheLobby) {
    const auto isAtTable = [] { return TeenPattiRig::table() != nullptr; };
    goBroke(50, 50);
    rig.tap("cancel_button");
    rig.back();
    // This is long enough for the player to leave if the early tap or the key had been accepted.
    rig.advance(2);
    EXPECT_TRUE(isAtTable()) << "the tap and the key were meant for what the popup has just covered";
    rig.tap("cancel_button");
    rig.advance(2);
    EXPECT_FALSE(isAtTable());
}

// A player who is still in the round stays at the table after closing the shop. Otherwise they would lose their chips
// in the pot.
TEST_F(TeenPattiChips, ClosingTheShopKeepsThePlayerAtTheTable) {
    // With 50,000 chips outside, the player could bring more to the table. With 100, there is
    // hardly anything to bring. Closing must have the same effect in both cases.
    for (const int64_t outside : {50'000, 100}) {
        SCOPED_TRACE(outside);
        // 2,000 chips are below the limit of 5,000, so the button for buying chips is visible.
        setChips(2'000, outside);
        rig.show(table(true, 2'000));
        rig.tap("chip_buy_button");
        rig.advance(1);
        EXPECT_EQ(rig.popups(), 1);
        rig.tap("close_button");
        rig.advance(2);
        ASSERT_TRUE(TeenPattiRig::table());
        // The table still has to accept states after the popup has closed.
        rig.show(table(true, 2'000));
    }
}

// The player buys chips during a round. States that the room sent before it received them must not take them away
// again.
TEST_F(TeenPattiChips, BoughtDuringARoundAreKept) {
    setChips(2'000, 50'000);
    rig.show(table(true, 2'000));
    const auto total = [] { return wallet().getUserBalance(ECurrency::COIN); };
    rig.tap("chip_buy_button");
    rig.advance(1);
    rig.tap("ok");
    rig.advance(1);
    // The amount depends on what the popup offers, so it's taken from the wallet instead of being
    // fixed here.
    const int64_t bought = wallet().getInGameCurrency(ECurrency::COIN) - 2'000;
    // With nothing bought, the old and new states below would be equal, and the loop would prove
    // nothing.
    EXPECT_GT(bought, 0);
    // The first two states are from before the purchase, the last two include it. The wallet must
    // show the new chips all the time, and the total stays at 2,000 + 50,000.
    for (const int64_t chips : {int64_t{2'000}, int64_t{2'000}, 2'000 + bought, 2'000 + bought}) {
        rig.show(table(true, chips));
        EXPECT_EQ(total(), 52'000);
        EXPECT_EQ(wallet().getInGameCurrency(ECurrency::COIN), 2'000 + bought);
    }
    // The player pays the boot with the new chips.
    rig.show(table(true, 1'900 + bought));
    // Once the room has confirmed the purchase, the wallet follows the table again: 52,000 minus
    // the boot of 100.
    EXPECT_EQ(total(), 51'900);
}

} // namespace
