#pragma once

#include <atomic>
#include <cstdint>

namespace engine {

// The time for the whole process, including the game servers. Thread-safe.
class Clock {
public:
    // The value of awakeMicros() and bootMicros() when the device is switched on: thirty days, in microseconds. Code
    // uses 0 for "never", so 0 has to be long ago, and no waiting period may be longer than this.
    static constexpr int64_t start = 30LL * 24 * 60 * 60 * 1'000'000;

    virtual ~Clock() = default;

    // Microseconds since 1970 by the device's clock, which the player may change.
    virtual int64_t wallMicros() const;
    // Monotonic time, which stops while the device sleeps. For animations and the time between frames.
    virtual int64_t awakeMicros() const;
    // Monotonic time, which continues while the device sleeps. For anything that doesn't wait for the device, such as a
    // timer on a server.
    virtual int64_t bootMicros() const;

    // The length of the current frame in seconds, as passed to updates and actions.
    double frameSeconds() const { return frame.load(std::memory_order_relaxed); }
    // Called by the frame loop.
    void setFrameSeconds(double seconds) { frame.store(seconds, std::memory_order_relaxed); }

private:
    std::atomic<double> frame{1.0 / 60};
};

} // namespace engine
