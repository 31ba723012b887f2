#pragma once

#include "engine/core/Vec2.h"

#include <random>
#include <string>
#include <vector>

namespace desktop {

// Plays without a plan: taps, drags with one and two fingers, presses back, types odd texts and looks at other apps, on
// whatever shows, at times faster than a screen can follow. It finds what goes wrong between two screens. The same seed
// does the same on the same screens.
class RandomHands {
public:
    explicit RandomHands(uint32_t seed);

    // Once a frame.
    void play(float dt);
    // Takes all fingers away.
    void rest();

private:
    struct Finger {
        engine::Vec2 from;
        engine::Vec2 to;
    };

    void begin();
    int below(int limit);
    engine::Vec2 anyPlace();
    // Half of the time on something that can be tapped.
    engine::Vec2 place();

    std::mt19937 random;
    std::vector<Finger> fingers;
    // Frames that the fingers stay down, and all that they do.
    int framesLeft = 0;
    int frames = 0;
    float pause = 0;
};

} // namespace desktop
