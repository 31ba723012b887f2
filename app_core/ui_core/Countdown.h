#pragma once

#include <cstdint>

// Seconds that run out, whatever happens to the device's clock, or on the server's time. While the server's time is
// unknown the seconds stay; the end is set when the time arrives.
class Countdown {
public:
    explicit Countdown(bool onServerTime = false) : serverTime(onServerTime) {}

    void start(int64_t seconds);
    // Reads the clock. True exactly once for each start: when the time is up.
    bool tick();
    void pause();
    void resume();

    // As of the last tick, pause or start. Below 1 = over.
    int64_t remaining() const { return left; }
    bool isPaused() const { return paused; }
    bool isOver() const { return over; }

private:
    int64_t now() const;

    int64_t left = 0;
    int64_t end = 0;
    bool serverTime;
    bool endKnown = false;
    bool paused = false;
    bool over = true;
};
