#pragma once

#include "engine/core/Vec2.h"

#include <cstdint>
#include <random>
#include <string>
#include <vector>

namespace desktop {

// Simulates that the player uses another app for this time. Returns immediately.
void leaveFor(int64_t seconds);

// Plays at random, on any screen: taps, drags with one or two fingers, presses back, types odd texts and switches to
// other apps, sometimes faster than the screen can follow. This finds errors that occur while one screen replaces
// another. The same seed repeats the same actions if the screens are the same.
class RandomHands {
public:
    explicit RandomHands(uint32_t seed);

    // Call this once per frame.
    void play(float dt);
    // Cancels all touches.
    void rest();

private:
    struct Finger {
        engine::Vec2 from;
        engine::Vec2 to;
    };

    void begin();
    int below(int limit);
    engine::Vec2 anyPlace();
    // Chooses where to touch the screen: mostly in the middle of something that can be tapped, otherwise anywhere.
    engine::Vec2 place();

    std::mt19937 random;
    std::vector<Finger> fingers;
    // How many more frames the fingers stay down.
    int framesLeft = 0;
    // How many frames the fingers stay down in total.
    int frames = 0;
    float pause = 0;
};

} // namespace desktop
