#pragma once

#include "engine/core/Clock.h"

#include <cmath>

namespace engine {

// A clock that advances only when move() is called, for tests and for setFastTime(). Thread-safe.
class SteppedClock : public Clock {
public:
    int64_t wallMicros() const override { return wall; }
    int64_t awakeMicros() const override { return awake; }
    int64_t bootMicros() const override { return boot; }

    void move(double seconds) {
        const int64_t micros = std::llround(seconds * 1e6);
        wall += micros;
        awake += micros;
        boot += micros;
    }

    std::atomic<int64_t> wall{0};
    std::atomic<int64_t> awake{0};
    std::atomic<int64_t> boot{0};
};

} // namespace engine
