#pragma once

#include <atomic>
#include <cstdint>

namespace engine {

// Where the whole process reads the time, game servers included. Any thread may ask.
class Clock {
public:
    // Where the two clocks below begin when a device is switched on: thirty days, in microseconds. Code compares them
    // with "last time: 0", so 0 has to be long ago, and no pause between two tries may be as long as this.
    static constexpr int64_t start = 30LL * 24 * 60 * 60 * 1'000'000;

    virtual ~Clock() = default;

    // Since 1970 by the device's clock, which the player may change.
    virtual int64_t wallMicros() const;
    // Never goes back, stands still while the device sleeps: for what happens on the screen, and between two frames.
    virtual int64_t awakeMicros() const;
    // Never goes back, runs on while the device sleeps: for all that goes on elsewhere meanwhile.
    virtual int64_t bootMicros() const;

    // The length of the current frame, as update and actions see it.
    double frameSeconds() const { return frame.load(std::memory_order_relaxed); }
    // For the frame loop.
    void setFrameSeconds(double seconds) { frame.store(seconds, std::memory_order_relaxed); }

private:
    std::atomic<double> frame{1.0 / 60};
};

} // namespace engine
