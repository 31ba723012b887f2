/*
 * Plays a Blackjack player at the menu: a moment of the game is shown, buttons are tapped by their
 * node names, and then the visible menu, the messages sent and the local game state are compared
 * with the expected ones. Several tests look at the time between a tap and the server's response,
 * when the client already shows the result itself. The chip values come from the wallet singleton,
 * so tests that rely on particular values fill it first and then call setMinimumBetAndRefreshUI.
 */
#include "Classes/table/AppSpecificSignalManager.h"
#include "app_core/settings/AppSettings.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/widgets/Text.h"
#include "tests/table_games/blackjack/BlackJackRig.h"

namespace {

using ActionType = VadBetActionClass::ActionType;
using Lines = std::vector<std::string>;

constexpr int64_t me = BlackJackRig::me;
constexpr int64_t ann = BlackJackRig::ann;

// The chip values follow the amount brought to the table: with 10,000 chips they are 100, 500 and
// 1,000. The wallet must be filled before setMinimumBetAndRefreshUI, which picks the values from
// it.
TEST(BlackJackHUDLayer, ChipValuesDependOnThePlayersChips) {
    const std::pair<int64_t, Lines> cases[] = {{100, {"1", "5", "25"}},
                                               {1'000, {"5", "25", "100"}},
                                               {10'000, {"100", "500", "1,000"}},
                                               {1'000'000, {"10,000", "50,000", "100K"}}};
    BlackJackRig rig;
    for (const auto& [chips, labels] : cases) {
        UserCurrencyManager::getInstance().setUserBalance(ECurrency::COIN, chips, ECurrencySource::UNKOWN);
        UserCurrencyManager::getInstance().initializeInGameCurrency(ECurrency::COIN, chips);
        BlackJackRig::hud().setMinimumBetAndRefreshUI();
        rig.show(BlackJackMoment{.players = {{me}}});
        // Three labels are compared although there are four chips. The last one, chip_3, bets
        // whatever the player has left, so it has no fixed value.
        for (size_t i = 0; i < labels.size(); ++i)
            EXPECT_EQ(rig.textsOn(rig.node("chip_label_" + std::to_string(i))), Lines{labels[i]}) << chips;
    }
}

// Parentheses mark a disabled button. The wallet's 10,000 chips make the values 100, 500 and
// 1,000, and they stay so while the shown balance falls. With 500 chips only the 1,000 is too
// much, with 60 just chip_3 remains, and with none even that is disabled.
TEST(BlackJackHUDLayer, DisablesChipsThatThePlayerCannotAfford) {
    BlackJackRig rig;
    UserCurrencyManager::getInstance().initializeInGameCurrency(ECurrency::COIN, 10'000);
    BlackJackRig::hud().setMinimumBetAndRefreshUI();
    const std::pair<int64_t, const char*> cases[] = {{9'000, "chip_0 chip_1 chip_2 chip_3"},
                                                     {500, "chip_0 chip_1 (chip_2) chip_3"},
                                                     {60, "(chip_0) (chip_1) (chip_2) chip_3"},
                                                     {0, "(chip_0) (chip_1) (chip_2) (chip_3)"}};
    for (const auto& [chips, shown] : cases) {
        // Leaves the betting phase, so that a case doesn't inherit anything from the one before.
        rig.show(BlackJackMoment{.phase = BlackJackPhase::settling, .players = {{me}}});
        rig.show(BlackJackMoment{.players = {{me, chips, {{"", 100}}}}});
        EXPECT_EQ(rig.shown({"chip_0", "chip_1", "chip_2", "chip_3"}), shown);
    }
}

// Checks which buttons are enabled, what each one sends, and what the table shows before the server has responded.
TEST(BlackJackHUDLayer, EachTapIsSentAndShownAtOnce) {
    BlackJackRig rig;
    UserCurrencyManager::getInstance().initializeInGameCurrency(ECurrency::COIN, 10'000);
    BlackJackRig::hud().setMinimumBetAndRefreshUI();
    constexpr const char* bets = "betting_chip_container button_clear button_deal";
    // Without a bet there is nothing to clear, but the deal button stays enabled.
    constexpr const char* firstBet = "betting_chip_container (button_clear) button_deal";
    constexpr int32_t open = BlackJackPhase::betting;
    constexpr int32_t turn = BlackJackPhase::turn;
    constexpr int32_t waits = BlackJackPhase::action;
    constexpr int32_t insurance = BlackJackPhase::insurance;
    // A row gives the state before the tap, the messages that the tap must send, and the state
    // that the client must show without waiting for a response. A row with empty messages is a
    // refused tap: bet, chips and menu must stay as they were, as for chip_1, worth 500, with 300
    // chips left.
    const struct {
        const char* button;
        int32_t phase;
        const char* cards;
        int64_t bet;
        // The chips that the player still has besides the bet. Doubling a bet of 200 with 300
        // chips gives a bet of 400 and leaves 100. For insurance on a bet of 200, 101 chips are
        // enough and 100 are not, and the balance doesn't change at the tap.
        int64_t chips;
        std::string menu;
        // The last number is the whole new bet and not the amount added: chip_3 with a bet of 200
        // and 300 chips sends 500. Clearing sends 0 and returns the 200 to the balance.
        Lines sent;
        // The expected values after the tap.
        int64_t betNow;
        int64_t chipsNow;
        // Hit, stand, split and double switch to the action phase at once, which empties the menu,
        // so that a second tap can't send another decision. Deal and insurance keep the phase and
        // mark the choice in the action instead.
        int32_t phaseNow;
        // Stays NONE after a hit, and also after dealing without a bet. In the latter case the
        // message is sent, but the menu remains, so the player can still bet.
        ActionType action;
        std::string menuNow;
    } cases[] = {
        {"chip_1", open, "", 0, 9'000, firstBet, {"bet 107 500"}, 500, 8'500, open, ActionType::NONE, bets},
        {"chip_1", open, "", 200, 300, bets, {}, 200, 300, open, ActionType::NONE, bets},
        {"chip_3", open, "", 200, 300, bets, {"bet 107 500"}, 500, 0, open, ActionType::NONE, bets},
        {"button_clear", open, "", 200, 300, bets, {"bet 107 0"}, 0, 500, open, ActionType::NONE, firstBet},
        {"button_deal", open, "", 200, 300, bets, {"bet 100 0"}, 200, 300, open, ActionType::DEAL, ""},
        {"button_deal", open, "", 0, 300, firstBet, {"bet 100 0"}, 0, 300, open, ActionType::NONE, firstBet},
        {"button_hit",
         turn,
         "Ts 5d",
         200,
         300,
         "button_hit button_stand (button_split) button_double",
         {"bet 102 0"},
         200,
         300,
         waits,
         ActionType::NONE,
         ""},
        {"button_stand",
         turn,
         "Ts 5d",
         200,
         100,
         "button_hit button_stand (button_split) (button_double)",
         {"bet 101 0"},
         200,
         100,
         waits,
         ActionType::STAND,
         ""},
        {"button_split",
         turn,
         "Ts Td",
         200,
         300,
         "button_hit button_stand button_split button_double",
         {"bet 103 0"},
         200,
         300,
         waits,
         ActionType::SPLIT,
         ""},
        {"button_double",
         turn,
         "Ts 5d",
         200,
         300,
         "button_hit button_stand (button_split) button_double",
         {"bet 104 0"},
         400,
         100,
         waits,
         ActionType::DOUBLEDOWN,
         ""},
        {"yes_button",
         insurance,
         "Ts 5d",
         200,
         101,
         "yes_button no_button",
         {"bet 106 0"},
         200,
         101,
         insurance,
         ActionType::INSURE,
         ""},
        {"yes_button",
         insurance,
         "Ts 5d",
         200,
         100,
         "yes_button no_button",
         {},
         200,
         100,
         insurance,
         ActionType::NONE,
         "yes_button no_button"},
        {"no_button",
         insurance,
         "Ts 5d",
         200,
         100,
         "yes_button no_button",
         {"bet 108 0"},
         200,
         100,
         insurance,
         ActionType::DONT_INSURE,
         ""},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(std::string(one.button) + " with " + std::to_string(one.chips));
        // Show another phase between two cases, since the player's choices are kept for the same phase.
        rig.show(BlackJackMoment{.phase = BlackJackPhase::settling, .players = {{me}}});
        rig.advance(1);
        // The same moment serves all phases. The dealer's open ace matters for the insurance
        // cases, and the turn for those with hit, stand, split and double.
        rig.show(BlackJackMoment{
            .phase = one.phase, .players = {{me, one.chips, {{one.cards, one.bet}}}}, .turn = me, .dealer = "Ah 8s"});
        rig.advance(1);
        EXPECT_EQ(rig.menu(), one.menu);
        rig.tap(one.button);
        EXPECT_EQ(rig.sent(), one.sent);
        // Read after the tap, since the point is what the client changed in its own state before
        // the server's next one.
        const auto state = BlackJackRig::table()->currentGameState;
        const auto own = state->getHandById(me);
        EXPECT_EQ(std::tuple(own->getBetAmount(0), own->balance, state->phase, own->getBetState(0)),
                  std::tuple(one.betNow, one.chipsNow, one.phaseNow, one.action));
        EXPECT_EQ(rig.menu(), one.menuNow);
    }
}

// The menu must belong to the shown state. Otherwise the tap would take a chip from the shown balance although the bets
// are final, so that it differs from the wallet.
TEST(BlackJackHUDLayer, AChipIsRefusedIfBettingEndsDuringTheTap) {
    BlackJackRig rig;
    rig.show(BlackJackMoment{.players = {{me, 9'000, {{"", 500}}}}});
    const engine::Node* chip = rig.node("chip_0");
    // Calculated while the chip can still be tapped, so that the finger goes down and up at the
    // same place whatever happens to the menu in between.
    const engine::Vec2 middle = chip->toWorld({chip->size().width / 2, chip->size().height / 2});
    engine::testing::press(0, middle);
    // The new phase arrives while the finger is down, and a single step lets the client take it
    // over. Lifting the finger would then complete a tap on a chip that no longer belongs to the
    // phase.
    BlackJackRig::receive(
        BlackJackMoment{.phase = BlackJackPhase::dealing, .players = {{me, 9'000, {{"", 500, ActionType::DEAL}}}}}
            .state());
    engine::testing::step();
    engine::testing::lift(0, middle);
    const auto state = BlackJackRig::table()->currentGameState;
    EXPECT_EQ(state->phase, BlackJackPhase::dealing);
    EXPECT_EQ(state->getHandById(me)->balance, 9'000);
    EXPECT_EQ(rig.sent(), Lines{});
}

// After a frozen connection, the player's next turn can follow immediately.
TEST(BlackJackHUDLayer, ThePriceDoesNotChangeUnderTheFinger) {
    BlackJackRig rig;
    // The start time is what tells two turns of the same player apart here, because phase and
    // player are equal in both.
    const auto showTurn = [&rig](int64_t start, const char* cards, int64_t bet) {
        const auto state =
            BlackJackMoment{.phase = BlackJackPhase::turn, .players = {{me, 90'000, {{cards, bet}}}}, .turn = me}
                .state();
        state->getHandById(me)->turnStartTime = start;
        rig.show(state);
    };
    showTurn(1, "5s 6s", 500);
    rig.advance(1);
    const engine::Vec2 place = rig.node("button_double")->toWorld({20, 20});
    engine::testing::press(0, place);
    // The finger went down to double 500, but now the same button would double 5,000.
    showTurn(2, "Ts 9s", 5'000);
    engine::testing::lift(0, place);
    // Neither the lifted finger nor a second tap straight after it may count. The player first
    // needs a moment to see the new cards, and after half a second the button must work again.
    rig.tap("button_double");
    EXPECT_EQ(rig.sent(), Lines{});
    rig.advance(0.5);
    rig.tap("button_double");
    EXPECT_EQ(rig.sent(), Lines{"bet 104 0"});
}

// A player with a blackjack isn't offered insurance, since they could only lose by it.
TEST(BlackJackHUDLayer, OffersNoInsuranceForABlackjack) {
    BlackJackRig rig;
    const std::pair<const char*, const char*> cases[] = {{"Ts 9d", "yes_button no_button"}, {"As Kd", ""}};
    for (const auto& [cards, menu] : cases) {
        // Going back to the dealt phase lets each hand enter the insurance phase anew.
        rig.show(BlackJackMoment{.phase = BlackJackPhase::dealt, .players = {{me}}});
        rig.show(BlackJackMoment{.phase = BlackJackPhase::insurance,
                                 .players = {{me, 9'000, {{cards, 500, ActionType::DEAL}}}},
                                 .dealer = "Ah 8s"});
        EXPECT_EQ(rig.menu(), menu);
        // An empty menu string begins with its terminating zero, so the comparison is false for
        // the blackjack. Without a question there must be no running timer either.
        EXPECT_EQ(BlackJackRig::cards().getProfilePicWithHandId(me)->isTimerRunning, *menu != 0) << cards;
    }
}

// After a bankruptcy, Blackjack asks once how many chips to buy in with, even if the player has chosen automatic
// buy-ins.
TEST(BlackJackHUDLayer, AsksForABuyInOnceAfterABankruptcy) {
    BlackJackRig rig;
    AppSettings::getInstance().setIsAutoBuyInOn(true);
    // The account must hold much more than the table, otherwise there would be nothing to buy in
    // with.
    UserCurrencyManager::getInstance().setUserBalance(ECurrency::COIN, 50'050, ECurrencySource::UNKOWN);
    // Too few chips for a seat with a minimum bet of 100.
    UserCurrencyManager::getInstance().initializeInGameCurrency(ECurrency::COIN, 50);
    const BlackJackMoment without{.players = {{ann}}};
    rig.show(without);
    // The second notice must not open another popup on top of the first, so the count stays at 1.
    for (int i = 0; i < 2; ++i) {
        rig.server.send(MsgType::vadBankruptcyNotice);
        rig.show(without);
        EXPECT_EQ(rig.popups(), 1);
    }
    rig.advance(0.4);
    rig.tap("ok");
    rig.advance(1);
    // Kept in a variable because both the number of messages and the text are needed.
    const Lines sent = rig.sent();
    ASSERT_EQ(sent.size(), 1U);
    const int64_t atTable = UserCurrencyManager::getInstance().getInGameCurrency(ECurrency::COIN);
    // The message names the chips added and not the resulting amount, so the 50 that were still at
    // the table are subtracted.
    EXPECT_EQ(sent.front(), "buy-in " + std::to_string(atTable - 50));
    EXPECT_GT(atTable, 100);
    rig.tap("center_button");
    rig.show(BlackJackMoment{.players = {{me, atTable}}});
    // A first chip of 1 belongs to an amount such as 100. The values must have been chosen again
    // after the buy-in.
    EXPECT_NE(rig.textsOn(rig.node("chip_label_0")), Lines{"1"}) << "the chip values must fit the new amount";
}

// The bet was being sent when the connection broke. The server hasn't received it, so it would let the player sit out.
TEST(BlackJackHUDLayer, RemovesABetThatTheServerNeverReceived) {
    BlackJackRig rig;
    const BlackJackMoment open{.players = {{me}, {ann}}};
    // Fetches the state anew at each call, since showing a moment replaces it.
    const auto bet = [] { return BlackJackRig::table()->currentGameState->getHandById(me)->getBetAmount(0); };
    rig.show(open);
    rig.tap("chip_1");
    // The amount depends on the wallet, so it's remembered here instead of being written out.
    const int64_t placed = bet();
    EXPECT_GT(placed, 0);
    // The server's state has no bet yet, because it was made before the bet arrived. The client
    // must keep its own bet, or the chips would jump back and forth.
    rig.show(open);
    EXPECT_EQ(bet(), placed) << "the response hasn't arrived yet";

    rig.server.breakOff();
    // The broken connection is still counted, so the second client is the same player coming back.
    // The table must also be ready to send before the state is shown again.
    ASSERT_TRUE(BlackJackRig::waitFor([&] { return rig.server.clients() == 2 && BlackJackRig::table()->canSend(); }));
    // The same state as before now means something else: a bet sent over the old connection can't
    // arrive any more, so the server's zero is final.
    rig.show(open);
    EXPECT_EQ(bet(), 0);
}

// The panel is closed at x = -178 and open at 0. Its check box works in both directions, so the
// first tap closes the panel and the next one opens it again.
TEST(BlackJackHUDLayer, TheMenuOpensTheRulesAndTheBackKeyClosesThem) {
    BlackJackRig rig;
    rig.show(BlackJackMoment{.players = {{me}}});
    const engine::Node* panel = rig.node("rule_1")->parent();
    EXPECT_FLOAT_EQ(panel->position().x, -178);
    AppSpecificSignalManager::onHUDInfoClick();
    rig.advance(1);
    EXPECT_FLOAT_EQ(panel->position().x, 0);
    rig.tap("check_box");
    rig.advance(1);
    EXPECT_FLOAT_EQ(panel->position().x, -178);

    rig.tap("check_box");
    rig.advance(1);
    // The back key must first close the panel without asking anything. Only when it's pressed
    // again, with the panel closed, does a popup appear.
    rig.back();
    rig.advance(1);
    EXPECT_FLOAT_EQ(panel->position().x, -178);
    EXPECT_EQ(rig.popups(), 0);
    rig.back();
    EXPECT_EQ(rig.popups(), 1);
}

} // namespace
