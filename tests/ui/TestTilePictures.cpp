/*
 * Checks that the tiles are refreshed when a requested picture arrives, and that a scene change
 * drops open requests.
 */
#include "Classes/ui/TilePictures.h"
#include "app_core/events/SignalManager.h"
#include "tests/ScreenRig.h"

#include <gtest/gtest.h>

namespace {

TEST(TilePictures, RefreshTheTilesOnceTheyAreDownloaded) {
    ScreenRig rig;
    int refreshed = 0;
    // On this signal, the lobby fills its tiles again, which requests their pictures again. Do the same here.
    const ScopedConnection lobby = SignalManager::onTimeOverSignal.connect([&refreshed](int what) {
        refreshed += what == 0;
        refreshTilesOnceThere("cdn/first.png");
        refreshTilesOnceThere("cdn/second.png");
    });
    refreshTilesOnceThere("cdn/first.png");
    rig.advance(3);
    EXPECT_EQ(refreshed, 0);
    // The handler requests this picture again although it is there now. That must not cause
    // another refresh, or each refresh would trigger the next, so the count stays at 1 until the
    // second picture arrives.
    ScreenRig::file("cdn/first.png", "picture");
    rig.advance(3);
    EXPECT_EQ(refreshed, 1);
    ScreenRig::file("cdn/second.png", "picture");
    rig.advance(3);
    EXPECT_EQ(refreshed, 2);

    refreshTilesOnceThere("cdn/third.png");
    SignalManager::onSceneChangeStart(0, 0);
    ScreenRig::file("cdn/third.png", "picture");
    rig.advance(3);
    EXPECT_EQ(refreshed, 2) << "requests must be dropped when the scene changes";
}

} // namespace
