#include "Classes/table/PokerInfoPopup.h"
#include "app_core/text/LocalizationManager.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Slider.h"
#include "tests/table_games/poker/PokerRig.h"

namespace {

using ActionType = VadBetActionClass::ActionType;
using Lines = std::vector<std::string>;

constexpr int64_t me = PokerRig::me;
constexpr int64_t ann = PokerRig::ann;

// Returns a moment in which it's the player's turn, with one opponent.
PokerMoment turn(int64_t chips, int64_t bet, int64_t currentBet, int64_t opponent = 10'000) {
    return {.players = {{.id = me, .chips = chips, .bet = bet, .cards = "As Kd"},
                        {.id = ann, .chips = opponent, .bet = currentBet, .cards = "2s 3d"}},
            .turn = me,
            .currentBet = currentBet};
}

void dragSlider(PokerRig& rig, float share) {
    const engine::Node* slider = rig.node("slider_bg")->child("slider");
    const auto at = [slider](float part) {
        return slider->toWorld({slider->size().width * part, slider->size().height / 2});
    };
    engine::testing::press(0, at(0.5f));
    engine::testing::step();
    engine::testing::move(0, at(share));
    engine::testing::step();
    engine::testing::lift(0, at(share));
    engine::testing::step();
}

TEST(BettingMenu, OffersOnlyPossibleActions) {
    const struct {
        const char* title;
        PokerMoment moment;
        const char* menu;
    } cases[] = {
        {"facing a bet", turn(5'000, 0, 100), "fold call raise"},
        {"nobody else could pay more", turn(5'000, 0, 100, 0), "fold call"},
        {"chips for the call, not for a raise", turn(150, 0, 100), "fold call allin"},
        {"too few chips for the call", turn(80, 0, 100), "fold (raise) allin"},
        {"no bet", turn(5'000, 0, 0), "fold check raise"},
        {"the own blind is the bet", turn(5'000, 100, 100), "fold check raise"},
        {"no bet, and hardly any chips", turn(50, 0, 0), "fold check allin"},
        {"no bet, and no chips", turn(0, 100, 100), "fold check (raise)"},
    };
    PokerRig rig;
    for (const auto& one : cases) {
        rig.show(one.moment);
        EXPECT_EQ(rig.menu(), one.menu) << one.title;
    }
}

TEST(BettingMenu, ShowsThePriceOfCallAndAllIn) {
    PokerRig rig;
    rig.show(turn(5'000, 40, 100));
    EXPECT_EQ(rig.textsOn(rig.node("call")), (Lines{"Call", "60"}));
    rig.show(turn(80, 0, 100));
    EXPECT_EQ(rig.textsOn(rig.node("allin")), (Lines{"All-In", "80"}));
}

TEST(BettingMenu, OffersActionsToChooseInAdvance) {
    const auto wait = [](PokerMoment moment, ActionType acted = ActionType::NONE) {
        moment.turn = ann;
        moment.players[0].action = acted;
        return moment;
    };
    PokerMoment dealing = wait(turn(5'000, 0, 100));
    dealing.phase = PokerPhase::streetDealt;
    const struct {
        const char* title;
        PokerMoment moment;
        const char* menu;
    } cases[] = {
        {"facing a bet", wait(turn(5'000, 0, 100)), "forward_fold forward_call forward_callany"},
        {"too few chips to raise", wait(turn(150, 0, 100)), "forward_fold forward_allin"},
        {"no bet", wait(turn(5'000, 0, 0)), "forward_check_fold forward_check forward_callany"},
        {"has matched the bet", wait(turn(5'000, 100, 100), ActionType::CALL), ""},
        {"has folded", wait(turn(5'000, 0, 100), ActionType::FOLD), ""},
        {"is all-in", wait(turn(0, 100, 200), ActionType::ALLIN), ""},
        {"cards are dealt", dealing, ""},
    };
    PokerRig rig;
    rig.show(wait(turn(5'000, 0, 100)));
    EXPECT_EQ(rig.menu(), "") << "the boxes must appear only after a delay";
    // The delay doesn't get longer if the device's clock is set back.
    engine::testing::setWallMicros(engine::clock().wallMicros() - 3'600'000'000);
    rig.advance(2);
    for (const auto& one : cases) {
        rig.show(one.moment);
        EXPECT_EQ(rig.menu(), one.menu) << one.title;
    }

    // Ticking a box chooses an action in advance. It sends the action, and the bet and board that the player saw.
    // Unticking the box cancels the choice.
    PokerMoment moment = wait(turn(5'000, 0, 100));
    moment.board = "2h 3h 4h";
    rig.show(moment);
    rig.advance(1);
    rig.tap("forward_call");
    rig.tap("forward_fold");
    rig.tap("forward_fold");
    EXPECT_EQ(rig.sent(), (Lines{"ahead 3 100 3", "ahead 1 100 3", "ahead 0 0 0 cleared"}));

    // The boxes show the choice that the server has stored.
    const auto state = wait(turn(5'000, 0, 0)).state();
    state->getHandById(me)->forwardBetAction = ActionType{11};
    rig.show(state);
    const auto ticked = [&rig](const char* box) { return dynamic_cast<engine::CheckBox*>(rig.node(box))->selected(); };
    EXPECT_TRUE(ticked("forward_check_fold"));
    EXPECT_FALSE(ticked("forward_check"));
}

// A tap on "Check" comes just after an opponent's bet, or the bet rises while the finger is on "Call".
TEST(BettingMenu, ABetThatThePlayerCannotHaveNoticedIsNotPaid) {
    const auto wait = [](int64_t chips, int64_t bet) {
        PokerMoment moment = turn(chips, 0, bet);
        moment.turn = ann;
        return moment;
    };
    PokerRig rig;
    rig.advance(2);
    for (const auto& [chips, box, message] :
         {std::tuple{5'000, "forward_call", "ahead 3 1000 0"}, {900, "forward_allin", "ahead 5 1000 0"}}) {
        rig.show(wait(chips, 0));
        rig.advance(1);
        const engine::Vec2 place = rig.node("forward_check")->toWorld({20, 20});
        rig.show(wait(chips, 1'000));
        rig.advance(0.3);
        engine::testing::press(0, place);
        rig.advance(0.2);
        engine::testing::lift(0, place);
        EXPECT_EQ(rig.sent(), Lines{});
        rig.tap(box);
        EXPECT_EQ(rig.sent(), Lines{message});
    }
    rig.show(wait(900, 8'000));
    rig.tap("forward_allin");
    EXPECT_EQ(rig.sent(), Lines{"ahead 5 8000 0"}) << "it costs as much as before the raise";

    rig.show(wait(20'000, 1'000));
    rig.advance(1);
    const engine::Vec2 place = rig.node("forward_call")->toWorld({20, 20});
    engine::testing::press(0, place);
    rig.show(wait(20'000, 8'000));
    rig.advance(1);
    engine::testing::lift(0, place);
    EXPECT_EQ(rig.sent(), Lines{});
}

// The boxes appear where the player was about to tap "Nice Hand!" or to like the winners.
TEST(BettingMenu, ALateReplyToTheLastHandChoosesNothing) {
    PokerRig rig;
    rig.advance(2);
    PokerMoment next = turn(5'000, 0, 100);
    next.turn = ann;
    const PokerMoment between{.phase = PokerPhase::betweenHands, .players = {{.id = me}, {.id = ann}}};
    // The player ran out of chips, and has bought in again.
    const PokerMoment without{.phase = PokerPhase::betweenHands, .players = {{.id = ann}}};
    const std::pair<const char*, PokerMoment> cases[] = {
        {"forward_fold", between}, {"forward_call", between}, {"forward_callany", without}};
    for (const auto& [box, before] : cases) {
        rig.show(before);
        rig.show(next);
        rig.advance(0.2);
        rig.tap(box);
        EXPECT_EQ(rig.sent(), Lines{}) << box;
        rig.advance(0.2);
        rig.tap(box);
        EXPECT_EQ(rig.sent().size(), 1U) << box;
    }
}

// After a frozen connection, the player's next turn can follow immediately.
TEST(BettingMenu, ThePriceDoesNotChangeUnderTheFinger) {
    PokerRig rig;
    int64_t start = 0;
    // The second time, the finger stays until the menu is back.
    for (const double held : {0, 1}) {
        const auto showTurn = [&](int64_t bet) {
            const auto state = turn(20'000, 0, bet).state();
            state->getHandById(me)->turnStartTime = ++start;
            rig.show(state);
        };
        showTurn(1'000);
        rig.advance(1);
        const engine::Vec2 place = rig.node("call")->toWorld({20, 20});
        engine::testing::press(0, place);
        showTurn(8'000);
        rig.advance(held);
        engine::testing::lift(0, place);
        EXPECT_EQ(rig.sent(), Lines{}) << held;
        rig.advance(1);
        rig.tap("call");
        EXPECT_EQ(rig.sent(), Lines{"bet 3 8000"});
    }
}

// The player chooses "Call" in advance, but their turn begins just before they touch the screen.
TEST(BettingMenu, ALateChoiceDoesNotPressAButtonThatSlidesPast) {
    PokerRig rig;
    rig.advance(2);
    PokerMoment wait = turn(5'000, 0, 100);
    wait.turn = ann;
    for (const double late : {0.1, 0.3, 0.5}) {
        rig.show(wait);
        const engine::Vec2 place = rig.node("forward_call")->toWorld({60, 30});
        rig.show(turn(5'000, 0, 100));
        rig.advance(late);
        engine::testing::press(0, place);
        engine::testing::lift(0, place);
        EXPECT_EQ(rig.menu(), "fold call raise") << late;
    }
}

// The player taps next to a popup to close it, but it closes automatically because their time is running out.
TEST(BettingMenu, ATapThatWasMeantForAPopupPaysNothing) {
    PokerRig rig;
    rig.show(turn(20'000, 0, 1'000));
    rig.advance(2);
    PokerInfoPopup::show();
    for (double waited = 0; rig.popups() > 0 && waited < 15; waited += 0.1)
        rig.advance(0.1);
    rig.tap("call");
    EXPECT_EQ(rig.sent(), Lines{});
    rig.advance(0.4);
    rig.tap("call");
    EXPECT_EQ(rig.sent(), Lines{"bet 3 1000"});
}

TEST(BettingMenu, ATapSendsTheBetAndClosesTheMenu) {
    const struct {
        const char* button;
        PokerMoment moment;
        const char* message;
    } cases[] = {
        {"fold", turn(5'000, 40, 100), "bet 1 0"},
        {"call", turn(5'000, 40, 100), "bet 3 60"},
        {"check", turn(5'000, 100, 100), "bet 2 0"},
        {"allin", turn(80, 0, 100), "bet 5 80"},
    };
    PokerRig rig;
    for (const auto& one : cases) {
        rig.show(one.moment);
        rig.advance(1);
        rig.tap(one.button);
        EXPECT_EQ(rig.menu(), "") << one.button;
        EXPECT_EQ(rig.sent(), Lines{one.message});
    }
}

// The buttons stay until the player can use them again. Only the raise panel can be closed.
TEST(BettingMenu, StaysOpenWithoutAConnection) {
    PokerRig rig;
    rig.show(turn(5'000, 40, 100));
    rig.advance(1);
    rig.tap("raise");
    std::unique_lock closed(rig.server.door);
    rig.server.breakOff();
    ASSERT_TRUE(PokerRig::waitFor([] { return !PokerRig::table()->canSend(); }));
    rig.tap("call");
    EXPECT_EQ(rig.menu(), "fold call confirm");
    rig.tap("slider_close_button");
    EXPECT_EQ(rig.menu(), "fold call raise");
    closed.unlock();
    ASSERT_TRUE(PokerRig::waitFor([] { return PokerRig::table()->canSend(); }));
    rig.sent();
    rig.tap("call");
    EXPECT_EQ(rig.sent(), Lines{"bet 3 60"});
}

// The table's limits are so high that a float can't hold every amount exactly.
TEST(BettingMenu, TheSliderGoesFromTheSmallestRaiseToAllIn) {
    PokerRig rig;
    const PokerMoment moment = turn(100'000'001, 0, 33'333'283, 100'000'001);
    const std::pair<float, const char*> raises[] = {
        {-1, "bet 4 33333333"}, {0, "bet 4 33333333"}, {0.5f, "bet 4 66666700"}, {1, "bet 5 100000001"}};
    for (const auto& [share, message] : raises) {
        rig.show(moment);
        rig.advance(1);
        rig.tap("raise");
        rig.tap("confirm");
        EXPECT_EQ(rig.menu(), "fold call confirm") << "a double tap must not send the smallest raise";
        rig.advance(0.4);
        if (share >= 0)
            dragSlider(rig, share);
        rig.tap("confirm");
        EXPECT_EQ(rig.sent(), Lines{message});
        EXPECT_FALSE(rig.shows("slider_bg"));
    }

    // The panel closes after a tap outside of it or the back key, at the end of the turn, and if the last opponent
    // leaves. The turn isn't passed on then.
    rig.show(moment);
    rig.advance(1);
    rig.tap("raise");
    engine::testing::press(0, {200, 300});
    engine::testing::step();
    engine::testing::lift(0, {200, 300});
    engine::testing::step();
    EXPECT_EQ(rig.menu(), "fold call raise");
    rig.tap("raise");
    rig.back();
    EXPECT_EQ(rig.menu(), "fold call raise");
    EXPECT_EQ(rig.popups(), 0);
    PokerMoment passed = moment;
    passed.turn = ann;
    PokerMoment over = moment;
    over.phase = PokerPhase::collecting;
    over.players.pop_back();
    for (const PokerMoment& next : {passed, over}) {
        rig.show(moment);
        rig.advance(1);
        rig.tap("raise");
        rig.show(next);
        EXPECT_FALSE(rig.shows("slider_bg") || rig.shows("confirm"));
    }
    EXPECT_EQ(rig.sent(), Lines{});
}

TEST(BettingMenu, OffersPresetAmountsForARaise) {
    struct Size {
        const char* button;
        const char* text;
        // The position on the slider, as a fraction of its length.
        float place;
        const char* message;
    };
    PokerMoment withPot = turn(5'000, 0, 0);
    withPot.pot = 1'000;
    PokerMoment afterBet = turn(5'000, 0, 200);
    afterBet.pot = 600;
    const std::pair<PokerMoment, std::vector<Size>> cases[] = {
        {turn(5'000, 0, 100),
         {{"2xblind", "2 x Blind", 50 / 4'850.f, "bet 4 200"},
          {"3xblind", "16 x Blind", 1'450 / 4'850.f, "bet 4 1600"},
          {"raise_all_in", "All-In", 1, "bet 5 5000"}}},
        {turn(200'000, 0, 0, 5'000), {{"raise_all_in", "5,000", 1, "bet 4 5000"}}},
        {withPot,
         {{"raise_pot_by_2", "Pot / 2", 451 / 4'950.f, "bet 4 500"},
          {"raise_pot", "Pot", 950 / 4'950.f, "bet 4 1000"}}},
        {afterBet,
         {{"2xraise", "2 x Raise", 150 / 4'750.f, "bet 4 400"},
          {"4xraise", "8 x Raise", 1'350 / 4'750.f, "bet 4 1600"}}},
    };
    PokerRig rig;
    for (const auto& [moment, sizes] : cases)
        for (const Size& size : sizes) {
            rig.show(moment);
            rig.advance(1);
            rig.tap("raise");
            const engine::Node* slider = rig.node("slider_bg")->child("slider");
            EXPECT_EQ(rig.text(size.button), size.text);
            EXPECT_NEAR(rig.node(size.button)->position().y, slider->size().width * size.place, 0.1) << size.text;
            rig.tap(size.button);
            rig.tap("confirm");
            EXPECT_EQ(rig.sent(), Lines{size.message});
        }

    // A phone call interrupts a touch on the slider. The second time, the richest opponent has left during the touch.
    afterBet.players.push_back({.id = PokerRig::bob, .chips = 2'000, .bet = 200, .cards = "2h 3h"});
    for (const bool leaves : {false, true}) {
        rig.show(afterBet);
        rig.advance(1);
        rig.tap("raise");
        rig.tap("2xraise");
        const engine::Node* slider = rig.node("slider_bg")->child("slider");
        engine::testing::press(0, slider->toWorld({slider->size().width / 2, slider->size().height / 2}));
        if (leaves) {
            afterBet.players.erase(afterBet.players.begin() + 1);
            rig.show(afterBet);
        }
        engine::testing::cancel(0);
        rig.tap("confirm");
        EXPECT_EQ(rig.sent(), Lines{"bet 4 400"}) << leaves;
    }

    // Only possible raises are offered. An all-in for less than the small blind is the current bet in the second case.
    PokerMoment tinyBet = turn(5'000, 0, 20);
    tinyBet.pot = 600;
    for (const auto& [moment, buttons] :
         {std::pair{turn(190, 0, 100), "raise_all_in"}, {tinyBet, "4xraise raise_all_in"}}) {
        rig.show(moment);
        rig.advance(1);
        rig.tap("raise");
        EXPECT_EQ(
            rig.shown({"2xblind", "3xblind", "2xraise", "4xraise", "raise_pot", "raise_pot_by_2", "raise_all_in"}),
            buttons);
        rig.tap("slider_close_button");
    }
}

// In other languages, "Blind" isn't the same word here as on the buttons of Teen Patti.
TEST(BettingMenu, NamesPresetAmountsInThePlayersLanguage) {
    PokerRig rig;
    LocalizationManager::getInstance().setCurrentLanguageAndLoadData(ELanguage::SPANISH);
    rig.show(turn(5'000, 0, 100));
    rig.advance(1);
    rig.tap("raise");
    EXPECT_EQ(rig.text("2xblind"), "2 x ciega");
}

// While the player chooses a raise, an opponent leaves. Or the connection is lost until the player's next turn.
TEST(BettingMenu, ARaiseIsNeverBasedOnAnOldState) {
    PokerMoment moment{.players = {{.id = me, .chips = 5'000}, {.id = PokerRig::bob, .chips = 2'000}, {.id = ann}},
                       .turn = me,
                       .currentBet = 100};
    PokerRig rig;
    rig.show(moment);
    rig.advance(1);
    rig.tap("raise");
    rig.tap("raise_all_in");
    moment.players.pop_back();
    rig.show(moment);
    rig.tap("confirm");
    EXPECT_EQ(rig.sent(), Lines{"bet 4 2000"});

    rig.show(moment);
    rig.advance(1);
    rig.tap("raise");
    moment.currentBet = 400;
    const auto nextTurn = moment.state();
    nextTurn->getHandById(me)->turnStartTime = 1;
    rig.show(nextTurn);
    EXPECT_EQ(rig.menu(), "fold call raise");
    EXPECT_FALSE(rig.shows("slider_bg"));

    // The only opponent left is all-in for less than the bet.
    moment.players = {{.id = me}, {.id = ann, .chips = 0, .bet = 200}, {.id = PokerRig::bob, .bet = 400}};
    rig.show(moment);
    rig.tap("raise");
    moment.players.pop_back();
    rig.show(moment);
    EXPECT_FALSE(rig.shows("slider_bg") || rig.shows("confirm"));
}

} // namespace
