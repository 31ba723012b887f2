#include "engine/sound/Sound.h"

#include "engine/testing/Testing.h"

#include <SDL_mixer.h>
#include <gtest/gtest.h>

// The mixer breaks when two threads are the first to read a format, and music and clips come from two.
TEST(Sound, KnowsItsFormatBeforeItReadsTheFirstFile) {
    engine::testing::startTest();
    engine::sound::setVolume(1);
    EXPECT_TRUE(Mix_HasMusicDecoder("MP3"));
}
