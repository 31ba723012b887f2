/*
 * Checks how GameApp fits its design size to the screen, and what it does when it goes to the
 * background and returns. The size is first computed for bare frame sizes and then seen in a
 * launched app, where the loading screen must follow it.
 */
#include "Classes/shell/GameApp.h"

#include "Classes/platform/AdsHelper.h"
#include "app_core/events/SignalManager.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/sound/Sound.h"
#include "tests/GameRig.h"

#include <gtest/gtest.h>

TEST(GameApp, WidensTheDesignForLongScreensOnly) {
    // The height stays 608 and the width follows the screen's ratio: 2400 / 1080 x 608 = 1351.1.
    // This holds only for a range of ratios: 1280 x 720 would give 1081 but stays at 1040, and
    // from 2.3 on the width is 1040 again.
    const std::pair<engine::Size, float> screens[] = {
        {{1280, 720}, 1040},  {{2160, 1080}, 1216}, {{2400, 1080}, 1351.1f},
        {{2340, 1000}, 1040}, {{2300, 1000}, 1040}, {{1024, 768}, 1040},
    };
    for (const auto& [frame, width] : screens) {
        const engine::Size design = GameApp::designSizeFor(frame);
        EXPECT_NEAR(design.width, width, 0.1) << frame.width << " x " << frame.height;
        EXPECT_EQ(design.height, 608);
    }
}

TEST(GameApp, LoadingScreenIsCentredOnAWideScreen) {
    GameRig game({2400, 1080});
    game.launch();
    game.advance(0.1);
    EXPECT_NEAR(AppConfig::Ins().screenSize.width, 1351.1, 0.1);
    EXPECT_EQ(GameRig::scene(), SceneEnum::LOADING);
    EXPECT_EQ(game.node("LoadingLayer_chips_node")->position().x, AppConfig::Ins().screenSize.width / 2);
}

TEST(GameApp, ReportsTheBackgroundAndKeepsTheMusic) {
    GameRig game;
    game.launch();
    game.advance(0.1);
    std::vector<std::string> heard;
    const ScopedConnection left =
        SignalManager::applicationDidEnterBackground.connect([&heard] { heard.emplace_back("left"); });
    const ScopedConnection back =
        SignalManager::applicationWillEnterForeground.connect([&heard] { heard.emplace_back("back"); });

    // Counted before the app leaves, so that a sound started on the way out or back shows as a
    // difference.
    const size_t played = engine::testing::sounds().size();
    engine::testing::toBackground();
    EXPECT_TRUE(engine::isLoopStopped());
    engine::testing::toForeground();
    EXPECT_FALSE(engine::isLoopStopped());
    EXPECT_EQ(heard, (std::vector<std::string>{"left", "back"}));
    EXPECT_EQ(engine::testing::sounds().size(), played) << "the music must not start again";
}
