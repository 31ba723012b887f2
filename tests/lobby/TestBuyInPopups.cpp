/*
 * Checks how the buy-in popups turn the position of a slider into an amount of chips, how they
 * report the player's answer, and that the smallest useful amount gets a player cards. The fixture
 * enters the lobby before each test. A test then sets the balance or configuration, shows a popup,
 * moves the slider by a drag or directly, and reads the amount and the button's text.
 * Configuration and balance live in singletons, so they are set before the popup that uses them
 * opens.
 */
#include "Classes/buy_in/BuyInSettingsPopup.h"
#include "Classes/lobby/unused/BuyInSettingsPopupV2.h"
#include "Classes/lobby/unused/PokerDescreteBuyInPopup.h"
#include "Classes/rooms/PokerGameRoom.h"
#include "Classes/rooms/PokerHand.h"
#include "engine/widgets/Slider.h"
#include "tests/ScreenRig.h"
#include "tests/lobby/LobbyRig.h"
#include "tests/rooms/RoomRig.h"

namespace {

class BuyIn : public testing::Test {
protected:
    BuyIn() { game.enter(); }

    // The popup takes the maximum twice and the minimum last, while this function takes the
    // minimum first. Swapping them would still compile, since both are int64_t.
    engine::RefPtr<BuyInSettingsPopup> open(int64_t minimum, int64_t maximum) const {
        return BuyInSettingsPopup::show("", EGameId::POKER, EGameVariation::NONE, EConnectionMode::ONLINE, maximum,
                                        maximum, minimum);
    }
    // Drags the slider's handle to this position and lifts the finger.
    void slideTo(float percent) const {
        game.advance(0.5);
        const auto* slider = dynamic_cast<const engine::Slider*>(game.node("slider"));
        // Turns a percentage into a point on the slider at half its height, so 47 lies at 0.47 of
        // its width.
        const auto at = [slider](float share) {
            return slider->toWorld({slider->size().width * share / 100, slider->size().height / 2});
        };
        // The drag must begin on the handle, so its position is read from the slider. The step
        // after each event lets the game handle it before the next one.
        engine::testing::press(0, at(static_cast<float>(slider->percent())));
        engine::testing::step();
        engine::testing::move(0, at(percent));
        engine::testing::step();
        engine::testing::lift(0, at(percent));
        engine::testing::step();
    }

    LobbyRig game;
};

} // namespace

// The picture is the whole background, so it must reach the edges of the widest phones.
TEST(BuyInPopup, BackgroundFillsTheWidestScreens) {
    ScreenRig rig({.screen = {2400, 1080}});
    BuyInSettingsPopup::show("", EGameId::POKER, EGameVariation::NONE, EConnectionMode::ONLINE, 5000, 5000, 0);
    rig.advance(1);
    const engine::Node* picture = rig.node("dynamic_texture");
    ASSERT_TRUE(picture);
    const engine::Vec2 low = picture->toWorld({});
    const engine::Vec2 high = picture->toWorld({picture->size().width, picture->size().height});
    // Even the larger of the two coordinates must not exceed 0, so one check covers both the left
    // and the lower edge.
    EXPECT_LE(std::max(low.x, low.y), 0);
    EXPECT_GE(high.x, rig.size().width);
    EXPECT_GE(high.y, rig.size().height);
}

TEST_F(BuyIn, RoundsAmountsToHundreds) {
    // Each row has the minimum, the maximum, the slider's percentage and the expected amount. Half
    // of 123,457 is 61,728.5 and becomes 61,800, while 100 percent gives the maximum without
    // rounding.
    const std::tuple<int64_t, int64_t, int, int64_t> rows[] = {
        {0, 10'000, 20, 2'000},
        {0, 10'000, 37, 3'700},
        {0, 123'457, 50, 61'800},
        {0, 123'457, 100, 123'457},
        {5'000, 5'050, 50, 5'025},
        {0, 10'000'000'000, 33, 3'300'000'300},
        // To get cards, a player needs more than the lowest small blind of 1,000. A fifth of 4,000 would be too little.
        {0, 4'000, 20, 1'001},
        {0, 1'000, 33, 330},
        // A friend's table refuses players who bring less than its minimum.
        {50'000'001'000, 60'000'000'000, 0, 50'000'001'000},
        {50'000'001'000, 50'000'002'000, 1, 50'000'001'000},
        {50'000'006'000, 50'000'007'000, 99, 50'000'007'000},
        {50'000'001'000, 50'000'001'000, 50, 50'000'001'000},
    };
    for (const auto& [minimum, maximum, percent, amount] : rows) {
        const auto popup = open(minimum, maximum);
        dynamic_cast<engine::Slider*>(game.node("slider"))->setPercent(percent);
        EXPECT_EQ(popup->getSelectedAmount(), amount) << maximum << " at " << percent;
    }
}

TEST_F(BuyIn, ExperienceDecidesTheInitialAmount) {
    // Each row has the visits, the percentages of both phases and the expected position. With 10
    // visits phase 1 decides, unless it is 0, and then phase 2 does. With 20 visits phase 2
    // decides. Nine visits give 50, and so does a phase 2 of 100.
    const std::tuple<int, int64_t, int64_t, int> rows[] = {
        {10, 30, 60, 30}, {10, 0, 70, 70}, {9, 0, 70, 50}, {25, 30, 100, 50}, {20, 30, 70, 70}};
    for (const auto& [visits, phase1, phase2, percent] : rows) {
        GameUserPreferences::Inst().setIntegerForKey(GameUserPreferencesKeys::NUM_MAIN_MENU_VISITS, visits);
        AppConfig::Ins().default_buy_in_percentage_for_poker_phase1 = phase1;
        AppConfig::Ins().default_buy_in_percentage_for_poker_phase2 = phase2;
        open(0, 10'000);
        EXPECT_EQ(dynamic_cast<engine::Slider*>(game.node("slider"))->percent(), percent) << visits;
    }
}

TEST_F(BuyIn, AmountIsAtLeastAFifthOfTheMaximum) {
    const auto popup = open(0, 10'000);
    slideTo(5);
    // The handle was dragged to 5 percent, which would be 500. The lower limit is 10,000 / 5 =
    // 2,000.
    EXPECT_EQ(popup->getSelectedAmount(), 2'000);
    EXPECT_EQ(game.text("selected_amount"), "2,000");
}

TEST_F(BuyIn, CallsItsCallbackOnceHoweverItIsClosed) {
    int answers = 0;
    bool ok = true;
    const auto ask = [&] {
        // Only the counter is reset, so each way of closing must bring exactly one call. The flag
        // starts as true, so the first check for false also proves that the callback has set it.
        answers = 0;
        open(0, 10'000)->setOKCallback([&](BuyInSettingsPopup* popup) {
            ++answers;
            ok = popup->isOkChosen();
        });
        game.advance(0.5);
    };
    ask();
    game.back();
    EXPECT_EQ(answers, 1);
    EXPECT_FALSE(ok);
    ask();
    game.tap("close_button");
    EXPECT_EQ(answers, 1);
    EXPECT_FALSE(ok);
    ask();
    engine::Node* button = game.node("ok");
    game.tap("ok");
    EXPECT_EQ(answers, 1);
    EXPECT_TRUE(ok);
    EXPECT_EQ(game.popups(), 0) << button->name();
}

TEST_F(BuyIn, OffersToBuyChipsAboveTheBalance) {
    AppConfig::Ins().max_buy_in_amount = 1'000'000;
    LobbyRig::setChips(20'000);
    bool ok = true;
    const auto popup =
        BuyInSettingsPopupV2::show(EGameId::POKER, EGameVariation::NONE, EConnectionMode::ONLINE,
                                   [&ok](BuyInSettingsPopupV2* answered) { ok = answered->isOkChosen(); });
    slideTo(0);
    EXPECT_EQ(popup->getSelectedAmount(), 4'000);
    // The slider ends at 40,000, twice the balance. 47 percent of that is 18,800, close enough to
    // the balance of 20,000 to snap to it.
    slideTo(47);
    EXPECT_EQ(popup->getSelectedAmount(), 20'000) << "the slider must snap to the player's balance";
    EXPECT_EQ(game.text("ok"), "PLAY");
    slideTo(100);
    EXPECT_EQ(popup->getSelectedAmount(), 40'000);
    EXPECT_EQ(game.text("ok"), "BUY");
    game.tap("ok");
    EXPECT_FALSE(ok) << "players can't play with chips that they don't have";
}

TEST_F(BuyIn, OffersAFewFixedAmounts) {
    const auto popup = PokerDescreteBuyInPopup::show(20'000);
    slideTo(22);
    EXPECT_EQ(popup->getSelectedAmount(), 10'000);
    EXPECT_EQ(game.text("ok_button"), "PLAY");
    // 100,000 is more than the 20,000 that the popup was given, so the button offers a purchase,
    // and tapping it doesn't count as OK.
    slideTo(41);
    EXPECT_EQ(popup->getSelectedAmount(), 100'000);
    EXPECT_EQ(game.text("ok_button"), "BUY");
    game.tap("ok_button");
    EXPECT_FALSE(popup->isOkChosen());
    EXPECT_EQ(game.popups(), 0);
}

TEST(MinimumBuyIn, IsEnoughToBeDealtIn) {
    RoomRig rig;
    const auto room = std::make_shared<PokerGameRoom>(1, false, 0, 10'000, rig.config, EGameVariation::NONE);
    std::vector<std::shared_ptr<ClientInfo>> players;
    // The first two players differ by one chip, on either side of the blind of 1,000. The two with
    // 9,000 make sure that a hand can start whatever happens to the others.
    for (const int64_t chips : {1'001, 1'000, 9'000, 9'000}) {
        players.push_back(RoomRig::player(chips));
        room->addPlayer(players.back());
    }
    room->startGame();
    rig.runTo(*room, PokerPhase::betting);
    EXPECT_EQ(room->gameState->getHandById(players[0]->sid)->getNumCards(0), 2);
    EXPECT_EQ(room->gameState->getHandById(players[1]->sid), nullptr);
}
