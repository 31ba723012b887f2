/*
 * Checks when the player is invited to sign in and that the reward for it is paid a single time.
 * The first test sets XP and two saved preferences for each row and calls the promotion helper
 * directly. The second plays the whole path: the invitation, a cancelled sign-in, a successful
 * one, the collection of the chips and the logout. Its steps build on each other, so they can't be
 * reordered.
 */
#include "Classes/platform/FacebookHelper.h"
#include "Classes/platform/FacebookLoginPromotionHelper.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "desktop/JavaSide.h"
#include "desktop/TestLogin.h"
#include "tests/GameRig.h"

#include <gtest/gtest.h>

namespace {

void setXP(int64_t xp) {
    UserCurrencyManager::getInstance().setUserBalance(ECurrency::XP, xp, ECurrencySource::INIT_USER_BALANCE);
}

} // namespace

TEST(LoginPromotion, IsOfferedAtCertainXPValues) {
    GameRig game;
    game.launchIntoLobby();
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    FacebookLoginPromotionHelper& promotion = FacebookLoginPromotionHelper::getInstance();
    struct Row {
        int64_t xp;
        int64_t last;
        bool collected;
        bool invited;
    };
    // After an offer at 60, 100 is 40 XP further and not enough, while 101 is. With -1 as the last
    // value, 40 is enough and 39 is not. A collected reward rules out the offer at 60.
    const Row rows[] = {{39, -1, false, false}, {40, -1, false, true},  {100, 60, false, false}, {101, 60, false, true},
                        {111, 0, false, false}, {300, -1, false, true}, {60, -1, true, false}};
    for (const Row& row : rows) {
        SCOPED_TRACE(row.xp);
        // Closes what the previous row or the lobby has opened, so that the count below is 0 or 1.
        while (game.popups() > 0) {
            game.back();
            game.advance(1);
        }
        setXP(row.xp);
        // Must be written before the check, which replaces it with the current XP if it makes the
        // offer.
        preferences.setLastXPFacebookPromoShown(row.last);
        preferences.setIsFacebookLoginRewardCollected(row.collected);
        promotion.checkAndShowLoginPopup();
        EXPECT_EQ(game.popups(), row.invited);
        EXPECT_EQ(preferences.getLastXPFacebookPromoShown(), row.invited ? row.xp : row.last);
    }
}

TEST(LoginPromotion, IsPaidOnce) {
    GameRig game;
    game.launchIntoLobby();
    desktop::answerForJava();
    FacebookLoginPromotionHelper& promotion = FacebookLoginPromotionHelper::getInstance();
    setXP(50);
    promotion.checkAndShowLoginPopup();
    game.advance(0.5);
    EXPECT_EQ(game.text("text_chip_amount"), "200K CHIPS");

    // The popup stays open until the player has signed in.
    game.tap("center_button");
    game.advance(1);
    EXPECT_EQ(game.text("title_label"), "TEST LOGIN");
    // Cancels the sign-in. The invitation must still be there, because the next tap uses its
    // button to start again.
    game.tap("left_button");
    game.advance(1);
    EXPECT_FALSE(FacebookHelper::Ins().isLoggedIn());
    EXPECT_TRUE(game.shows("text_chip_amount"));
    game.tap("center_button");
    game.advance(1);
    game.tap("center_button");
    // Forgets the earlier sounds, so the applause found below belongs to this sign-in.
    engine::testing::sounds().clear();
    game.advance(3);
    EXPECT_TRUE(std::ranges::count(engine::testing::sounds(), "sounds/claps.mp3", &engine::testing::PlayedSound::path));
    EXPECT_EQ(FacebookHelper::Ins().getFacebookId(), "T02");
    EXPECT_FALSE(game.shows("text_chip_amount"));

    UserCurrencyManager::getInstance().setUserBalance(ECurrency::COIN, 1000, ECurrencySource::INIT_USER_BALANCE);
    const int64_t before = UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN);
    game.advance(1);
    game.tap("collect_btn");
    game.advance(1);
    // Asks for the reward again after it was collected. A second payment would make the balance
    // 401,000 and not 201,000.
    promotion.checkAndShowRewardPopup();
    EXPECT_FALSE(game.shows("collect_btn"));
    EXPECT_EQ(UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN), before + 200'000);

    FacebookHelper::Ins().logout();
    EXPECT_FALSE(FacebookHelper::Ins().isLoggedIn());
}
