/*
 * Plays a silent clip through the engine and asks SDL_mixer directly what can be heard. Music and
 * sounds are checked while fading, paused, and with the app in the background and back. Loading
 * may finish later, so tests step until the mixer reaches the expected state.
 */
#include "engine/sound/Sound.h"

#include "engine/files/Files.h"
#include "engine/testing/Testing.h"

#include <SDL_mixer.h>
#include <gtest/gtest.h>

using namespace engine;
using namespace engine::testing;

namespace {

// Writes a minute of silence: 8 bits, mono, 8 kHz.
std::string writeClip(const std::string& name) {
    // Each sample is one byte, so this is also the length of the data: 480000.
    constexpr uint32_t samples = 60 * 8000;
    std::string file = "RIFF....WAVEfmt ";
    // Appends numbers with the lowest byte first, as WAV needs: 8000 in 4 bytes becomes 40 1F 00
    // 00.
    const auto add = [&file](std::initializer_list<std::pair<uint32_t, int>> numbers) {
        for (auto [number, bytes] : numbers)
            for (; bytes > 0; --bytes, number >>= 8)
                file += static_cast<char>(number & 0xff);
    };
    add({{16, 4}, {1, 2}, {1, 2}, {8000, 4}, {8000, 4}, {1, 2}, {8, 2}});
    file += "data";
    add({{samples, 4}});
    // In unsigned 8-bit sound, the middle value 0x80 is silence, not 0.
    file += std::string(samples, '\x80');
    EXPECT_TRUE(files::writeText(files::writablePath() + name, file));
    return files::writablePath() + name;
}

// Returns the number of audible sounds.
int playing() {
    // Mix_Playing() also counts paused channels, so they are taken off.
    return Mix_Playing(-1) - Mix_Paused(-1);
}
bool isMusicHeard() {
    return Mix_PlayingMusic() && !Mix_PausedMusic();
}

} // namespace

// The mixer fails if two threads are the first to load a format, and music and sounds are loaded by different threads.
TEST(Sound, LoadsItsDecoderBeforeTheFirstFile) {
    startTest();
    sound::setVolume(1);
    // No file has been played in this test, so the decoder must have been loaded when the sound
    // was set up.
    EXPECT_TRUE(Mix_HasMusicDecoder("MP3"));
}

TEST(Sound, MusicFadesOutUnlessItMustBeSilent) {
    startTest();
    struct : App {
        bool onLaunch() override { return true; }
    } app;
    launch(app);
    const std::string clip = writeClip("clip.wav");
    const auto isFading = [] { return Mix_FadingMusic() == MIX_FADING_OUT; };
    sound::playMusic(clip);
    // Playing again makes the current music fade out while the next waits.
    sound::playMusic(clip);
    EXPECT_TRUE(isFading());
    EXPECT_TRUE(stepUntil([&] { return isMusicHeard() && !isFading(); })) << "the next music must follow";
    sound::endMusic();
    EXPECT_TRUE(isFading());
    EXPECT_TRUE(stepUntil([] { return !Mix_PlayingMusic(); }));

    // Each way must cut off a fade at once and also hold back the music that is waiting behind it.
    for (const auto& silence : {&sound::pauseMusic, &toBackground}) {
        sound::playMusic(clip);
        sound::playMusic(clip);
        silence();
        EXPECT_FALSE(isMusicHeard());
        step();
        EXPECT_FALSE(isMusicHeard()) << "the next music must wait, too";
    }
    toForeground();
    EXPECT_TRUE(isMusicHeard());
}

TEST(Sound, IsSilentInTheBackground) {
    startTest();
    struct : App {
        bool onLaunch() override { return true; }
    } app;
    launch(app);
    const std::string clip = writeClip("clip.wav");
    sound::playMusic(clip);
    sound::play(clip);
    const int ticking = sound::play(clip, true);
    // The single sound and the loop. Both must be running before the app leaves the foreground.
    ASSERT_TRUE(stepUntil([] { return playing() == 2; }));

    toBackground();
    // A single sound started in the background is dropped, while a loop is remembered for the
    // return.
    sound::play(clip);
    sound::play(clip, true);
    EXPECT_EQ(playing(), 0);
    EXPECT_FALSE(isMusicHeard());
    EXPECT_TRUE(sound::isMusicPlaying()) << "otherwise the game would start the music again";
    sound::stop(ticking);
    toForeground();
    // The loop "ticking" was stopped in the background and must not come back.
    EXPECT_EQ(playing(), 2) << "the earlier sound and the loop started in the background must play";
    EXPECT_TRUE(isMusicHeard());

    sound::pauseMusic();
    toBackground();
    toForeground();
    EXPECT_FALSE(isMusicHeard()) << "music that the player paused must stay paused";
    toBackground();
    // Asking for music anew lifts the player's pause, but it still has to wait for the foreground.
    sound::playMusic(clip);
    EXPECT_FALSE(isMusicHeard());
    toForeground();
    EXPECT_TRUE(isMusicHeard());
}
