#pragma once

#include <atomic>
#include <cstdint>

namespace engine {

// Where the whole process reads the time, game servers included. Any thread may ask.
class Clock {
public:
    virtual ~Clock() = default;

    // Since 1970 by the device's clock, which the player may change.
    virtual int64_t wallMicros() const;
    // Never goes back, stands still while the device sleeps. Starts far above 0.
    virtual int64_t steadyMicros() const;
    // Like the steady clock, but runs on while the device sleeps.
    virtual int64_t bootMicros() const;

    // The length of the current frame, as update and actions see it.
    double frameSeconds() const { return frame.load(std::memory_order_relaxed); }
    // For the frame loop.
    void setFrameSeconds(double seconds) { frame.store(seconds, std::memory_order_relaxed); }

private:
    std::atomic<double> frame{1.0 / 60};
};

} // namespace engine
