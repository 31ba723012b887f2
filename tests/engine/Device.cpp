/*
 * Checks on a desktop what otherwise needs a phone or a sound device: calls to and from Java,
 * native views and sounds. Functions registered by the test take the place of Java, the views
 * write down their calls, and the engine's records list the sounds. The sound test writes its own
 * file first, so it needs no assets.
 */
#include "cmake/Places.h"
#include "engine/device/Java.h"
#include "engine/device/VideoPlayer.h"
#include "engine/device/WebView.h"
#include "engine/files/Files.h"
#include "engine/sound/Sound.h"
#include "engine/testing/Records.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(Java, CallsReturnTheDefaultIfJavaFails) {
    // The emoji needs two halves in Java's strings, so it shows that such characters survive the
    // way there and back.
    java::answer("game/Utilities", "name", [](const java::Arguments& given) -> java::Value {
        return std::get<std::string>(given.at(0)) + " \U0001F600";
    });
    java::answer("game/Utilities", "broken",
                 [](const java::Arguments&) -> java::Value { throw std::runtime_error("no such thing"); });
    EXPECT_EQ(java::call<std::string>("game/Utilities", "name", "(Ljava/lang/String;)", "-", "Zoë"), "Zoë \U0001F600");
    // The answer is a string, but the caller wants a number, so it gets its default of 5. An
    // exception and an unknown method lead to the default in the same way.
    EXPECT_EQ(java::call<int32_t>("game/Utilities", "name", "()I", 5, "x"), 5);
    EXPECT_EQ(java::call<int32_t>("game/Utilities", "broken", "()I", 6), 6);
    EXPECT_EQ(java::call<int64_t>("game/Utilities", "missing", "()J", 7), 7);

    std::string heard;
    java::receive("game/Utilities", "picked", "(Ljava/lang/String;I)V", [&](const java::Arguments& given) {
        heard = std::get<std::string>(given.at(0)) + std::to_string(std::get<int32_t>(given.at(1)));
    });
    EXPECT_TRUE(java::deliver("game/Utilities", "picked", "file", 3));
    EXPECT_EQ(heard, "file3");
    EXPECT_FALSE(java::deliver("game/Utilities", "unknown"));
}

TEST(NativeViews, AreSimulatedOnTheDesktop) {
    const auto player = VideoPlayer::create();
    std::vector<int> events;
    player->onEvent([&events](Widget*, int event) { events.push_back(event); });
    player->setSize({320, 180});
    EXPECT_EQ(player->children().at(0)->size(), (Size{320, 180})) << "a box must be shown in place of the video";
    player->setFile("films/offer.mp4");
    player->setKeepAspectRatio(true);
    player->play();
    player->stop();
    EXPECT_EQ(player->calls(),
              (std::vector<std::string>{"setFile films/offer.mp4", "setKeepAspectRatio true", "play", "stop"}));
    EXPECT_EQ(events, (std::vector<int>{VideoPlayer::PLAYING, VideoPlayer::STOPPED}));

    const auto page = WebView::create();
    page->setScalesPageToFit(true);
    page->loadUrl("https://example.com/terms");
    EXPECT_EQ(page->calls(),
              (std::vector<std::string>{"setScalesPageToFit true", "loadUrl https://example.com/terms"}));
}

TEST(Sound, PlaysAndPausesWithoutASoundDevice) {
    engine::testing::records::start();
    const std::string folder = inBuild("/sound-test/");
    // Both paths are the same, so that the file written below is found like one from the package.
    files::setWritablePath(folder);
    files::setPackagePath(folder);
    // A tenth of a second of silence: 8 bits, mono, 8 kHz.
    std::string wave(
        "RIFF\x44\x03\0\0WAVEfmt \x10\0\0\0\x01\0\x01\0\x40\x1f\0\0\x40\x1f\0\0\x01\0\x08\0data\x20\x03\0\0", 44);
    // Samples of 8 bits are unsigned, so silence is the middle value 0x80.
    wave.append(800, '\x80');
    ASSERT_TRUE(files::writeText("tap.wav", wave));

    EXPECT_EQ(sound::play("missing.wav"), 0);
    const int first = sound::play("tap.wav");
    EXPECT_GT(first, 0);
    EXPECT_GT(sound::play("tap.wav", true, 1, 0, 0.5f), first);
    sound::stop(first);
    // Stopping an id that was never given out must do no harm.
    sound::stop(12345);

    EXPECT_FALSE(sound::isMusicPlaying());
    sound::playMusic("tap.wav");
    EXPECT_TRUE(sound::isMusicPlaying());
    sound::pauseMusic();
    EXPECT_FALSE(sound::isMusicPlaying());
    sound::resumeMusic();
    EXPECT_TRUE(sound::isMusicPlaying());
    // Two sounds and the music are recorded. The missing file is not, and resuming the music adds
    // no entry.
    ASSERT_EQ(engine::testing::sounds().size(), 3u);
    EXPECT_TRUE(engine::testing::sounds()[2].music);
}
