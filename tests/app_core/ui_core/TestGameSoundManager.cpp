/*
 * Checks when the sound manager plays, drops, stops or cancels a sound. The tests move the
 * engine's clocks by hand and then look at the engine's list of started sounds, so the order of
 * clock moves and calls decides each result.
 */
#include "app_core/ui_core/GameSoundManager.h"

#include "app_core/settings/AppSettings.h"
#include "app_core/ui_core/PopupManager.h"
#include "tests/app_core/ui_core/PopupTest.h"

namespace {

class GameSoundManagerTest : public testing::Test {
protected:
    size_t played() const { return engine::testing::sounds().size(); }

    ScreenRig rig;
    GameSoundManager& sounds = GameSoundManager::getInstance();
};

TEST_F(GameSoundManagerTest, DropsASoundThatIsRepeatedTooSoon) {
    EXPECT_NE(sounds.playEffect("sounds/tap.wav"), 0u);
    // The extension is replaced by .mp3, so "tap.wav", "tap" and "tap.ogg" count as repetitions of
    // one sound.
    EXPECT_EQ(engine::testing::sounds()[0].path, "sounds/tap.mp3");
    engine::testing::moveClocks(0.05);
    EXPECT_EQ(sounds.playEffect("sounds/tap"), GameSoundManager::dropped);
    // If the device's clock is set back, sounds must still play.
    engine::testing::setWallMicros(0);
    // 0.05 s after the first start the sound was dropped; now 0.05 + 0.07 = 0.12 s have passed,
    // which is enough.
    engine::testing::moveClocks(0.07);
    EXPECT_NE(sounds.playEffect("sounds/tap.ogg"), GameSoundManager::dropped);
    EXPECT_EQ(played(), 2u);
    EXPECT_EQ(sounds.playEffect(""), 0u);

    AppSettings::getInstance().setGameSoundOn(false);
    EXPECT_EQ(sounds.playEffect("sounds/tap2.mp3"), 0u);
    AppSettings::getInstance().setGameSoundOn(true);
    EXPECT_EQ(sounds.playEffect("sounds/tap2.mp3"), GameSoundManager::dropped)
        << "the start must be recorded even if sounds are off";
}

TEST_F(GameSoundManagerTest, APopupStopsSoundsThatAreMarkedForIt) {
    constexpr int unflagged = 5;
    for (int i = 0; i < 12; ++i)
        sounds.doPlayEffect("sounds/tap.mp3", true, i != unflagged);
    PopupManager::open(TestPopup::create(), -1);
    std::string playing;
    for (size_t i = 0; i < 12; ++i)
        playing += engine::testing::sounds()[i].stopped ? '-' : 'x';
    // Of the sounds 0 to 11, the last ten are 2 to 11. Number 5 isn't marked, so 0, 1 and 5 play
    // on.
    EXPECT_EQ(playing, "xx---x------") << "only the last ten sounds can be stopped";
}

TEST_F(GameSoundManagerTest, APopupCancelsDelayedSounds) {
    // A popup cancels a delayed sound if it opens more than 30 ms after the sound was requested. `popupAt` is the time
    // between the two in seconds, negative if the popup opens first.
    for (const auto& [popupAt, heard] : {std::pair{-0.5, 1u}, {0.01, 1u}, {0.5, 0u}}) {
        engine::testing::sounds().clear();
        // The long gap keeps the popup and the sound of the previous case from affecting this one.
        engine::testing::moveClocks(10);
        if (popupAt < 0) {
            sounds.stopEffectsOnPopupOpen();
            engine::testing::moveClocks(-popupAt);
        }
        sounds.playEffectAfterDelay("sounds/tap3.mp3", rig.scene(), 1);
        if (popupAt > 0) {
            // The margin of 0.001 absorbs rounding errors of the sum: 0.01 gives one step and 0.5
            // gives 50.
            for (double time = 0; time + 0.001 < popupAt; time += 0.01)
                engine::testing::step(0.01);
            sounds.stopEffectsOnPopupOpen();
        }
        rig.advance(1.2);
        EXPECT_EQ(played(), heard) << popupAt;
    }
    EXPECT_EQ(sounds.playEffectAfterDelay("sounds/tap3.mp3", nullptr, 1), 0u);
}

} // namespace
