/*
 * Plays through three popups: each test sets balances, taps buttons, lets time pass, and then
 * compares balances, texts and the number of open popups. For the first wheel, the helpers find
 * the wheel in the node tree and read the label at the pointer, so that the prize the player sees
 * is checked against the chips that are paid. The random number has to be set before the tap that
 * starts a turn, and enough time has to pass before the result is read.
 */
#include "Classes/platform/AdsHelper.h"
#include "Classes/rewards/SpinWheelPopup.h"
#include "Classes/rewards/unused/RewardedVideoOfferPopup.h"
#include "Classes/rewards/unused/SpinWheelPopupV2.h"
#include "Classes/store/InAppItemV2.h"
#include "Classes/store/InAppItemsManagerV2.h"
#include "engine/widgets/Text.h"
#include "tests/rewards/WheelTest.h"

namespace {

// Returns the label of the wheel that is nearest to the pointer.
std::string nearest(const engine::Node* wheel, engine::Vec2 pointer) {
    std::string text;
    // Squared distances are compared, which gives the same order without a root. The start value
    // therefore leaves out labels more than about 31,600 units away, and the text stays empty if
    // no label is found.
    float least = 1e9f;
    for (const auto& child : wheel->children()) {
        const auto* label = dynamic_cast<const engine::Text*>(child.get());
        if (!label)
            continue;
        // A label's position is relative to the wheel, while the pointer is given in world
        // coordinates, so the label is converted first.
        const engine::Vec2 away = wheel->toWorld(label->position()) - pointer;
        const float distance = away.x * away.x + away.y * away.y;
        if (distance < least) {
            least = distance;
            text = label->string();
        }
    }
    return text;
}

// Returns the node with the ten labels of the wheel.
const engine::Node* wheelOn(const engine::Node* node) {
    const auto isLabel = [](const auto& child) { return dynamic_cast<const engine::Text*>(child.get()) != nullptr; };
    // Only direct children count, and there must be exactly ten. The node itself is checked before
    // its children, so the outermost match is returned.
    if (std::ranges::count_if(node->children(), isLabel) == 10)
        return node;
    for (const auto& child : node->children())
        if (const engine::Node* found = wheelOn(child.get()))
            return found;
    return nullptr;
}

} // namespace

TEST(SpinWheelPopup, PaysTheAmountAtThePointer) {
    LobbyRig game({1040, 608});
    game.enter(7);
    setGems(20);
    // Entry i belongs to `slice(i)`. Label and amount are kept apart because "100K" is not written
    // like the other amounts.
    const std::pair<const char*, int64_t> byDraw[] = {
        {"5,000", 5'000},   {"25,000", 25'000}, {"50,000", 50'000}, {"10,000", 10'000}, {"75,000", 75'000},
        {"10,000", 10'000}, {"50,000", 50'000}, {"5,000", 5'000},   {"25,000", 25'000}, {"100K", 100'000}};
    const auto popup = SpinWheelPopup::show();
    game.advance(0.5);
    const engine::Node* wheel = wheelOn(popup);
    ASSERT_TRUE(wheel);
    game.savePicture("first_wheel");
    for (uint32_t draw = 0; draw < 10; ++draw) {
        const int64_t chips = balance(ECurrency::COIN);
        const int64_t gems = balance(ECurrency::GEMS);
        const int64_t xp = balance(ECurrency::XP);
        // The number lies in the middle of the slice: `slice(3)` is 35% of the 32-bit range. The
        // ten draws thus reach each slice once.
        engine::testing::nextRandom({slice(draw)});
        game.tap("button_spin");
        game.advance(1);
        EXPECT_EQ(balance(ECurrency::GEMS), gems - 1) << "the gem must be paid before the result is known";
        if (draw == 0) {
            // Tries to leave while the wheel turns. The two popups expected below show that
            // neither the button nor the back key closed it.
            game.tap("close_button");
            game.back();
        }
        game.advance(6);
        EXPECT_EQ(game.popups(), 2);
        EXPECT_EQ(balance(ECurrency::XP), xp + 2);
        // The pointer of this wheel is at its right side, at (462, 218) in the popup's own
        // coordinates.
        const engine::Vec2 right = popup->toWorld({262 + 200, 244 + 24 - 50});
        EXPECT_EQ(nearest(wheel, right), byDraw[draw].first) << draw;
        game.tap("collect_btn");
        // Wait until the confetti has ended, since it uses random numbers too.
        game.advance(3);
        EXPECT_EQ(balance(ECurrency::COIN) - chips, byDraw[draw].second) << draw;
    }
    game.savePicture("first_wheel_turned");
    // If the player has no gems and the store has no pack, nothing happens.
    setGems(0);
    game.tap("button_spin");
    game.advance(0.5);
    EXPECT_EQ(game.popups(), 1);
    InAppItemsManagerV2::getInstance().addInAppItem(
        std::make_unique<InAppItemV2>("gems", "$0.99", 30, true, EInAppType::RAGULAR, ECurrency::GEMS));
    game.tap("button_spin");
    game.advance(0.5);
    EXPECT_EQ(game.text("center_label"), "No gems left!\nDo you want to buy 30 Gems?");
    game.savePicture("gem_offer");
}

TEST(SpinWheelPopupV2, EveryWinCanBeCollected) {
    LobbyRig game({1040, 608});
    game.enter();
    setGems(3);
    SpinWheelPopupV2::show();
    game.advance(0.5);
    game.savePicture("earlier_wheel");
    const int64_t chips = balance(ECurrency::COIN);
    engine::testing::nextRandom({slice(1)});
    game.tap("button_spin");
    game.advance(7);
    EXPECT_EQ(game.text("text_reward"), "25,000");
    // The back key must neither pay the prize nor discard it: the balance is still the same
    // afterwards, and the button then pays 25,000.
    game.back();
    game.advance(0.5);
    EXPECT_EQ(balance(ECurrency::COIN), chips);
    game.tap("center_button");
    game.advance(0.5);
    EXPECT_EQ(balance(ECurrency::COIN), chips + 25'000);
    EXPECT_EQ(balance(ECurrency::GEMS), 2);
    game.tap("preview_button");
    game.advance(0.6);
    game.savePicture("earlier_wheel_offer");
    // The first tap closes the offer and the second the wheel, which leaves no popup.
    game.tap("close_button");
    game.advance(0.6);
    game.tap("close_button");
    game.advance(0.2);
    EXPECT_EQ(game.popups(), 0);
}

TEST(RewardedVideoOfferPopup, ShowsIfAVideoIsAvailable) {
    LobbyRig game({1040, 608});
    AppConfig::Ins().unity_rewarded_ad_enabled = true;
    game.enter();
    RewardedVideoOfferPopup::show();
    game.advance(2);
    EXPECT_EQ(game.text("bottom_text"), "Video is loading...");
    AdsHelper::Ins().setAdError("rewardedVideo", true);
    game.advance(1);
    EXPECT_EQ(game.text("bottom_text"), "No videos to show right now\n Please come back later");
    game.savePicture("video_offer");
    game.tap("watch_video_button");
    game.advance(0.5);
    EXPECT_EQ(game.popups(), 1) << "a disabled button must do nothing";
    game.tap("close_button");
    game.advance(0.5);
    EXPECT_EQ(game.popups(), 0);
}
