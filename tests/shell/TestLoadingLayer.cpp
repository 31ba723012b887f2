/*
 * Checks how long the loading screen stays, which screen follows, and which popups hold it back.
 * The fixture answers the Java calls, launches the game and sets the player's data; the tests then
 * step the time by hand until the scene changes or a limit is reached. Tests of popups change
 * AppConfig after the launch but before any time passes, so the screen meets the new values while
 * it loads.
 */
#include "app_core/ui_core/PopupManager.h"
#include "engine/widgets/LoadingBar.h"
#include "tests/GameRig.h"

#include <gtest/gtest.h>

namespace {

constexpr int64_t now = 1'700'000'000;

// By default, a returning player with a network, whose data is all known.
struct Start {
    const char* name;
    double seconds;
    int nextScene = SceneEnum::LOGIN;
    int consent = 0;
    bool timeKnown = true;
    int64_t userId = 42;
    bool network = true;
    std::string socialId;

    friend void PrintTo(const Start& start, std::ostream* out) { *out << start.name; }
};

class Loading : public testing::Test {
protected:
    // The Java answers are set before the launch, so they are in place whenever the app asks. The
    // user id, the social id and the server time follow it.
    void launch(const Start& start) {
        GameRig::answer("isGDPRUser", int32_t{start.consent});
        GameRig::answer("isConnectedToInternet", start.network);
        // The id is copied into the answer, because the answer can be called after start is gone:
        // some tests pass a temporary.
        engine::java::answer("FacebookNativeHelperInJava", "isLoggedIn",
                             [id = start.socialId](const auto&) { return !id.empty(); });
        game.launch();
        GameRig::setUserId(start.userId);
        GameUserPreferences::Inst().setStringForKey(GameUserPreferencesKeys::KEY_FACEBOOK_ID, start.socialId);
        if (start.timeKnown)
            GameRig::setServerTime(now);
    }
    // Steps at most 60 x 0.5 = 30 seconds. A false result means that something still holds the
    // screen after that time.
    bool goesOn() {
        for (int i = 0; i < 60 && GameRig::scene() == SceneEnum::LOADING; ++i)
            engine::testing::step(0.5);
        return GameRig::scene() != SceneEnum::LOADING;
    }
    // Returns the seconds until the next screen. Gives up after 30.
    double secondsOfLoading() {
        double seconds = 0;
        for (; GameRig::scene() == SceneEnum::LOADING && seconds < 30; seconds += frame) {
            // The bar must not look finished while the screen is still loading. The check comes
            // before the step, because the step may replace the scene and remove the bar.
            EXPECT_LE(dynamic_cast<engine::LoadingBar*>(game.node("progress_bar"))->percent(), 95);
            engine::testing::step(frame);
        }
        return seconds;
    }

    static constexpr double frame = 1.0 / 30;
    GameRig game;
};

class LoadingTime : public Loading, public testing::WithParamInterface<Start> {};

} // namespace

TEST_P(LoadingTime, IsLongerIfDataIsMissing) {
    launch(GetParam());
    EXPECT_NEAR(secondsOfLoading(), GetParam().seconds, 0.3);
    EXPECT_EQ(GameRig::scene(), GetParam().nextScene);
}

// The waits overlap instead of adding up. A missing server time costs 4.5 seconds more than the
// 2.3 of a guest, and an unknown consent 14.3 more; together that would be 21.1, but NothingKnown
// takes 16.6, the same as ConsentUnknown alone.
INSTANTIATE_TEST_SUITE_P(
    , LoadingTime,
    testing::Values(Start{.name = "Guest", .seconds = 2.3},
                    Start{.name = "SignedIn", .seconds = 2.3, .nextScene = SceneEnum::MAIN_MENU, .socialId = "1007"},
                    Start{.name = "WithoutServerTime", .seconds = 6.8, .timeKnown = false},
                    Start{.name = "SignedInButUnknownToTheServer", .seconds = 15.3, .userId = -1, .socialId = "1007"},
                    Start{.name = "ConsentUnknown", .seconds = 16.6, .consent = -1},
                    Start{.name = "NothingKnown",
                          .seconds = 16.6,
                          .consent = -1,
                          .timeKnown = false,
                          .userId = -1,
                          .network = false}),
    [](const auto& test) { return test.param.name; });

TEST_F(Loading, StopsIfTheAppIsTooOld) {
    launch({});
    AppConfig::Ins().min_appversion_forceupdate = 99999;
    AppConfig::Ins().google_playstore_url = "market://details?id=marigold";
    EXPECT_FALSE(goesOn());
    // The second tap shows that opening the store doesn't close the popup.
    for (int i = 0; i < 2; ++i)
        game.tap("center_button");
    EXPECT_EQ(engine::testing::openedUrls().size(), 2);
    game.back();
    EXPECT_EQ(game.popups(), 1) << "the popup must stay open";
}

TEST_F(Loading, ContinuesIfThePlayerPostponesTheUpdate) {
    launch({});
    AppConfig::Ins().min_appversion_prompt = 99999;
    AppConfig::Ins().google_playstore_url = "file:///etc/passwd";
    EXPECT_FALSE(goesOn());
    game.tap("left_button");
    EXPECT_TRUE(engine::testing::openedUrls().empty()) << "an address from the server must not open a file";
    // The popup is still there after the left button, so the player can go on even if no store
    // page was opened.
    game.tap("right_button");
    EXPECT_TRUE(goesOn());
    EXPECT_EQ(GameRig::scene(), SceneEnum::LOGIN);
}

TEST_F(Loading, WaitsForTheUserAgreement) {
    launch({});
    AppConfig::Ins().locales_on_which_to_show_user_agreement = {"ALL"};
    EXPECT_FALSE(goesOn());
    // Neither the back key nor reading the terms counts as consent: the popup is still open after
    // both, and only the center button lets loading go on.
    game.back();
    game.tap("terms_button");
    EXPECT_EQ(engine::testing::openedUrls(), std::vector{AppConfig::Ins().user_agreement_url});
    EXPECT_EQ(game.popups(), 1);
    game.tap("center_button");
    EXPECT_TRUE(goesOn());

    // The agreement isn't shown a second time.
    GameRig::open(SceneEnum::LOADING);
    EXPECT_TRUE(goesOn());
}
