/*
 * Checks which extras are paid when the league level or the battle pass changes while a popup is
 * open. Each part of the first test raises the level, opens a popup, lowers the level and then
 * takes the reward; showing the popup between rise and fall is what makes the check meaningful.
 */
#include "Classes/rewards/DailyBonusPopup.h"
#include "Classes/rewards/SpinWheelPopupV3.h"
#include "Classes/store/PurchaseHelper.h"
#include "Classes/store/ShopMainPopup.h"
#include "tests/quests/BattlePassTest.h"
#include "tests/rewards/WheelTest.h"
#include "tests/world_tour/LeagueRig.h"

namespace {

// League level 5 adds 10 % to all rewards, level 1 adds 1 %.
void riseToLevel5() {
    LeagueRig::setPoints(LeagueRig::startOf(5));
}
void fallToLevel1() {
    LeagueRig::setPoints(0);
}

// Reports a purchase as the Java side does, then runs one step so that the game can handle it.
void sell(const char* product, const char* order) {
    engine::java::deliver("PurchaseNativeHelperInJava", "nativeOnPayResult2", 0, product, "", "", order, "");
    engine::testing::step();
}

} // namespace

// The fame league and the battle pass increase rewards. A popup pays the increase that it shows, even if that ends
// before the player taps. The battle pass adds 10 % to packs, 20 % to the wheel and 40 % to the daily bonus.
TEST(Extras, ArePaidAsShownInTheOpenPopup) {
    LeagueRig game({1040, 608});
    battle_pass::start();
    PurchaseHelper::getInstance();
    InAppItemsManagerV2::getInstance().onItemListFromServer(rapidjson::Document(rapidjson::kArrayType));
    GameRig::answer("isConnectedToInternet", true);
    game.enter();
    battle_pass::publish({});
    battle_pass::buy();

    riseToLevel5();
    const auto bonus = DailyBonusPopup::show();
    // The callback holds a plain pointer, since a shared one would make the popup keep itself
    // alive.
    bonus->setClaimCallback([popup = bonus.get()] { giveDailyBonus(*popup); });
    fallToLevel1();
    game.advance(0.5);
    EXPECT_EQ(game.text("bottom_lbl"),
              "You are rewarded 10,000 chips + 10% extra as league bonus and 40% extra as golden pass bonus.");
    EXPECT_EQ(game.text("battle_pass_bonus_value_text"), "BONUS  +40%");
    int64_t chips = LobbyRig::chips();
    game.tap("claim_button");
    game.advance(0.5);
    // The percentages are added before they are applied: 10,000 * 1.5 = 15,000. Applied one after
    // the other they would give 15,400.
    EXPECT_EQ(LobbyRig::chips() - chips, 15'000);

    riseToLevel5();
    setGems(1);
    SpinWheelPopupV3::show();
    fallToLevel1();
    game.advance(0.6);
    EXPECT_EQ(game.text("fame_bonus_value_text"), "BONUS  +10%");
    EXPECT_EQ(game.text("battle_pass_bonus_value_text"), "BONUS  +20%");
    engine::testing::nextRandom({slice(7)});
    chips = LobbyRig::chips();
    game.tap("button_spin");
    game.advance(8);
    // 10 % and 20 % together raise the win to 58,500.
    EXPECT_EQ(LobbyRig::chips() - chips, 45'000 * 130 / 100);
    game.tap("close_button");
    game.advance(0.5);

    riseToLevel5();
    const auto shop = ShopMainPopup::show();
    shop->goToTab(ShopMainPopup::EShopMainPopupTab::CHIPS);
    fallToLevel1();
    battle_pass::publish({.isActive = false});
    game.advance(0.5);
    EXPECT_EQ(game.text("bonus_text_chips"), "10% extra chips as league bonus + 10% extra chips for Golden Pass");
    chips = LobbyRig::chips();
    sell("v2_regular_inapp_2", "1");
    // 150,000 * 1.2, although both extras were reduced or ended while the shop was open.
    EXPECT_EQ(LobbyRig::chips() - chips, 180'000);
    shop->slideOut();
    game.advance(0.5);
    chips = LobbyRig::chips();
    sell("v2_regular_inapp_2", "2");
    // 150,000 * 1.01, as level 1 adds 1 % and the pass is no longer active.
    EXPECT_EQ(LobbyRig::chips() - chips, 151'500) << "after the shop is closed, the player's current extras apply";
}

TEST(Extras, AreNotShownIfThereAreNone) {
    LeagueRig game({1040, 608});
    battle_pass::start();
    // The pass is published but not bought, so the league's 1 % is the one extra left.
    battle_pass::publish({});
    game.enter();
    DailyBonusPopup::show();
    game.advance(0.5);
    EXPECT_EQ(game.text("fame_bonus_value_text"), "BONUS  +1%");
    EXPECT_FALSE(game.shows("battle_pass_bonus_value_text"));
    game.savePicture("daily_bonus_one_extra");
}
