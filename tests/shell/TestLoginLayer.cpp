/*
 * Checks the login screen: entering as a guest or with Facebook, its web links, quitting, and
 * reading the chips from the user data. Most tests open the scene, tap its buttons and then look
 * at the scene, the popups or the opened addresses. Facebook's side is played by the tests
 * themselves, through Java answers and signals sent by hand.
 */
#include "Classes/shell/LoginLayer.h"

#include "app_core/events/SignalManager.h"
#include "app_core/ui_core/ActivityIndicator.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/core/Json.h"
#include "tests/GameRig.h"

#include <gtest/gtest.h>

namespace {

class SignIn : public testing::Test {
protected:
    SignIn() { game.launch(); }
    void open() {
        GameRig::open(SceneEnum::LOGIN);
        game.advance(1);
    }
    // True only if the topmost popup is the activity indicator; any other popup or none gives
    // false.
    bool waits() const { return dynamic_cast<ActivityIndicator*>(game.topPopup()) != nullptr; }

    GameRig game;
};

} // namespace

TEST_F(SignIn, AGuestCanEnterTheLobby) {
    open();
    EXPECT_FALSE(game.shows("apple_login"));
    game.tap("as_guest");
    EXPECT_EQ(GameRig::scene(), SceneEnum::MAIN_MENU);
}

TEST_F(SignIn, WorksInEachEdition) {
    for (const int edition : {7, 8, 9}) {
        AppConfig::Ins().app_id = edition;
        GameRig::open(SceneEnum::LOADING);
        EXPECT_TRUE(game.shows("progress_bar")) << edition;
        open();
        game.tap("as_guest");
        EXPECT_EQ(GameRig::scene(), SceneEnum::MAIN_MENU) << edition;
        game.advance(4);
    }
}

TEST_F(SignIn, IsSkippedIfThePlayerIsSignedIn) {
    // The answer must be set before the scene opens, because the login screen is left without a
    // tap.
    engine::java::answer("FacebookNativeHelperInJava", "isLoggedIn", [](const auto&) { return true; });
    GameRig::open(SceneEnum::LOGIN);
    EXPECT_EQ(GameRig::scene(), SceneEnum::MAIN_MENU);
}

TEST_F(SignIn, AGuestCanEnterAfterAFailedLogin) {
    open();
    game.tap("fb_login");
    EXPECT_TRUE(waits());
    SignalManager::onFacebookLoginResponse(false, "cancelled");
    engine::testing::step();
    EXPECT_FALSE(waits());
    // The failure must be told to the player in a toast, and the screen must stay usable for a
    // guest.
    EXPECT_EQ(game.textsOn(SceneManager::getInst()->getToastLayer()),
              std::vector<std::string>{"Error occurred while logging in with Facebook"});
    game.tap("as_guest");
    EXPECT_EQ(GameRig::scene(), SceneEnum::MAIN_MENU);
}

TEST_F(SignIn, StopsWaitingForTheLoginAfterTwentySeconds) {
    open();
    game.tap("fb_login");
    // The limit is checked from both sides: after 19 seconds the indicator is still shown, after
    // 21 it is gone.
    game.advance(19);
    EXPECT_TRUE(waits());
    game.advance(2);
    EXPECT_FALSE(waits());
    // A late response still counts.
    SignalManager::handleFacebookUserInfoResponse(true, "{}");
    EXPECT_EQ(GameRig::scene(), SceneEnum::MAIN_MENU);
}

TEST_F(SignIn, OpensWebPagesOnly) {
    open();
    AppConfig::Ins().privacy_policy_url = "https://example.com/privacy";
    AppConfig::Ins().user_agreement_url = "javascript:alert(1)";
    game.tap("privacy_policy_button");
    game.tap("user_agreement_button");
    // The second button was tapped too, but its address isn't a web page, so the list holds one
    // entry.
    EXPECT_EQ(engine::testing::openedUrls(), std::vector<std::string>{"https://example.com/privacy"});
}

TEST_F(SignIn, AsksBeforeItQuits) {
    open();
    game.back();
    // The pauses let the popup finish appearing or closing before the next tap or count. The right
    // button stays in the game, the left one quits.
    game.advance(0.5);
    game.tap("right_button");
    game.advance(0.5);
    EXPECT_EQ(game.popups(), 0);
    EXPECT_FALSE(engine::isQuitting());
    game.back();
    game.advance(0.5);
    game.tap("left_button");
    EXPECT_TRUE(engine::isQuitting());
}

TEST_F(SignIn, TakesTheChipsFromAListOfBalances) {
    rapidjson::Document document;
    // The chips are the entry with the id silver. It comes second here, so taking the first entry
    // would give 5 instead of 777.
    document.Parse(R"([{"currency_id": "gold", "amount": 5}, {"currency_id": "silver", "amount": 777}])");
    LoginLayer::create()->onUserDataHttpResponse(document);
    EXPECT_EQ(UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN), 777);
}
