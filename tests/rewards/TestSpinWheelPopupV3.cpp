/*
 * Tests the wheel with bets and its paid upgrade, the super spin. A turn takes its gems at once
 * and pays its chips when the wheel has stopped, or after a tap if the prize is shown with a
 * button. The super spin changes the price of a turn from 1 to 10 gems for an hour, which starts
 * when the player opens the wheel. Purchases are reported at different moments, with the popup
 * closed, open, turning or showing a prize, and the gems have to arrive each time.
 */
#include "Classes/rewards/SpinWheelPopupV3.h"

#include "Classes/store/InAppItemV2.h"
#include "Classes/store/InAppItemsManagerV2.h"
#include "app_core/events/SignalManager.h"
#include "engine/widgets/Button.h"
#include "tests/rewards/WheelTest.h"

namespace {

// A fixed time in seconds, so that the result doesn't depend on the day of the test.
constexpr int64_t today = 1'700'000'000;

void sellSuperSpin() {
    InAppItemsManagerV2::getInstance().addInAppItem(
        std::make_unique<InAppItemV2>("super", "$0.99", 0, true, EInAppType::SPIN_WHEEL_UPGRADE));
    // The first purchase is reported before any wheel has been opened, so something other than the
    // popup has to listen for it.
    SpinWheelPopupV3::listenForSuperSpin();
}

// Returns the label under the pointer, which is the highest one.
std::string labelAtPointer(const LobbyRig& game) {
    const engine::Node* highest = nullptr;
    for (int i = 0; i < 10; ++i) {
        const engine::Node* label = game.node("text_" + std::to_string(i) + "_0");
        // A label's position is relative to its parent, so heights are compared in world
        // coordinates, where y grows upwards.
        if (!highest ||
            label->parent()->toWorld(label->position()).y > highest->parent()->toWorld(highest->position()).y)
            highest = label;
    }
    return game.text(highest->name());
}

} // namespace

TEST(SpinWheelPopupV3, PaysTheAmountAtThePointer) {
    LobbyRig game({1040, 608});
    game.enter();
    setGems(100);
    // Slice 0 is the jackpot, which is collected with a button.
    struct Row {
        uint32_t slice;
        int betUps;
        int64_t gems;
        const char* label;
        int64_t chips;
    };
    // The bet multiplies both price and prize: two taps give 3 gems and 3 x 20,000 = 60,000 chips,
    // three taps give 15 gems and 15 x 20,000 = 300,000. The last row costs 1 gem again, which
    // shows that a new popup doesn't keep the earlier bet.
    const Row rows[] = {{7, 0, 1, "45,000", 45'000},
                        {1, 0, 1, "2,500", 2'500},
                        {5, 2, 3, "20,000", 60'000},
                        {9, 3, 15, "20,000", 300'000},
                        {0, 0, 1, "100K", 100'000}};
    for (const Row& row : rows) {
        SpinWheelPopupV3::show();
        game.advance(0.6);
        for (int i = 0; i < row.betUps; ++i) {
            game.tap("button_bet_multiplier_up");
            game.advance(0.1);
        }
        const int64_t chips = balance(ECurrency::COIN);
        const int64_t gems = balance(ECurrency::GEMS);
        const int64_t xp = balance(ECurrency::XP);
        // Read before the turn, which raises the count. The very first turn takes longer than the
        // later ones.
        const bool first = SpinWheelPopupV3::getNumOfTimesSpinTheWheel() == 0;
        engine::testing::nextRandom({slice(row.slice)});
        game.tap("button_spin");
        // A single step is enough for the gems to be taken, long before the wheel stops.
        engine::testing::step();
        EXPECT_EQ(gems - balance(ECurrency::GEMS), row.gems);
        game.advance(1);
        game.tap("close_button");
        // The first wheel is still turning after 6.5 seconds and has stopped a second later; the
        // others are checked after 1.5 and 2.5 seconds.
        game.advance(first ? 5.5 : 0.5);
        EXPECT_EQ(balance(ECurrency::COIN), chips) << "the wheel still turns and can't be closed";
        EXPECT_EQ(game.popups(), 1);
        game.advance(1);
        EXPECT_EQ(balance(ECurrency::XP), xp + 1);
        if (row.slice == 0) {
            EXPECT_EQ(balance(ECurrency::COIN), chips) << "the jackpot must be paid only after a tap on its button";
            EXPECT_EQ(game.text("text_reward"), "100,000");
            game.savePicture("spin_wheel_jackpot");
            // The back key must not take the jackpot away, as the button is tapped right after it.
            game.back();
            game.tap("center_button");
            game.advance(0.5);
        }
        EXPECT_EQ(balance(ECurrency::COIN) - chips, row.chips);
        EXPECT_EQ(labelAtPointer(game), row.label);
        game.savePicture("spin_wheel_" + std::to_string(row.slice));
        game.tap("close_button");
        game.advance(0.5);
        EXPECT_EQ(game.popups(), 0);
    }
}

TEST(SpinWheelPopupV3, DoesNotTurnWithTooFewGems) {
    LobbyRig game;
    game.enter();
    setGems(2);
    SpinWheelPopupV3::show();
    game.advance(0.6);
    // Two taps raise the price to 3 gems, one more than the player has. The turn must then neither
    // take gems nor be counted.
    game.tap("button_bet_multiplier_up");
    game.tap("button_bet_multiplier_up");
    EXPECT_EQ(game.text("button_spin"), "SPIN FOR: 3");
    game.tap("button_spin");
    game.advance(0.5);
    EXPECT_EQ(balance(ECurrency::GEMS), 2);
    EXPECT_EQ(SpinWheelPopupV3::getNumOfTimesSpinTheWheel(), 0);
}

TEST(SpinWheelPopupV3, ABoughtSuperSpinIsDeliveredWhateverIsOpen) {
    LobbyRig game({1040, 608});
    sellSuperSpin();
    game.enter();
    setGems(0);
    // The purchase is reported while the wheel's popup is closed.
    SignalManager::onPurchaseSuccess("another");
    SignalManager::onPurchaseSuccess("super");
    EXPECT_EQ(balance(ECurrency::GEMS), 20);
    // The hour begins when the player opens the wheel.
    engine::testing::moveClocks(86'400);
    SpinWheelPopupV3::show();
    game.advance(0.6);
    EXPECT_EQ(game.text("button_spin"), "SPIN FOR: 10");
    game.tap("close_button");
    game.advance(0.6);
    // The day that passed before the wheel was opened didn't count, but this hour does, and the
    // super spin ends.
    engine::testing::moveClocks(3600);
    EXPECT_FALSE(SpinWheelPopupV3::isSuperSpinActive());

    // Now the wheel's popup is open, with the offer above it.
    SpinWheelPopupV3::show();
    game.advance(0.6);
    EXPECT_EQ(game.text("button_spin"), "SPIN FOR: 1");
    game.tap("preview_button");
    game.advance(0.6);
    EXPECT_EQ(game.text("purchase_button"), "$0.99");
    game.savePicture("spin_wheel_offer");
    game.tap("close_button");
    game.advance(0.6);
    EXPECT_EQ(game.popups(), 1) << "the first tap must close only the offer";
    // The purchase closes the offer and adds 20 gems to the 20 from before. The wheel behind it
    // switches to the new price without being opened again.
    SignalManager::onPurchaseSuccess("super");
    game.advance(0.6);
    EXPECT_EQ(balance(ECurrency::GEMS), 40);
    EXPECT_EQ(game.popups(), 1);
    EXPECT_EQ(game.text("button_spin"), "SPIN FOR: 10");

    // If a purchase is reported while the wheel turns, the player first gets the wheel's prize.
    const int64_t chips = balance(ECurrency::COIN);
    engine::testing::nextRandom({slice(1)});
    game.tap("button_spin");
    game.advance(1);
    SignalManager::onPurchaseSuccess("super");
    // 40 gems, less 10 for the turn, plus 20 for the purchase. The prize of the running turn is
    // not affected.
    EXPECT_EQ(balance(ECurrency::GEMS), 50);
    game.advance(7);
    EXPECT_EQ(game.text("text_reward"), "250,000");
    // Another purchase is reported while the prize is shown. Nothing may cover the prize.
    SignalManager::onPurchaseSuccess("super");
    game.advance(1);
    // These are the wheel and its prize; the purchase has added no third popup.
    EXPECT_EQ(game.popups(), 2);
    game.tap("center_button");
    game.advance(1);
    EXPECT_EQ(balance(ECurrency::COIN) - chips, 250'000);
    EXPECT_EQ(game.popups(), 1);
    game.savePicture("spin_wheel_super");
}

TEST(SpinWheelPopupV3, AWrongClockDoesNotEndTheSuperSpin) {
    LobbyRig game;
    game.enter();
    SpinWheelPopupV3::setSuperSpinPurchaseTimeStampInSecs(today);
    // The player is offline, and their phone's clock is ahead.
    engine::testing::setWallMicros((today + 86'400) * 1'000'000);
    // The wheel is opened while the clock is a day ahead, and the right time arrives only
    // afterwards. Judged by the phone's clock, 86,400 seconds would have passed and the hour would
    // be over. By the server's time it is only 60 seconds.
    SpinWheelPopupV3::show();
    GameRig::setServerTime(today + 60);
    EXPECT_TRUE(SpinWheelPopupV3::isSuperSpinActive());
}
