#pragma once

#include <cstdint>

// A countdown that doesn't depend on the device's date. It uses the time since the device started or, optionally, the
// server's time. While the server's time is unknown, the countdown stands still.
class Countdown {
public:
    explicit Countdown(bool onServerTime = false) : serverTime(onServerTime) {}

    void start(int64_t seconds);
    // Updates the remaining time. Returns true only once for each start: when the time is up.
    bool tick();
    void pause();
    void resume();

    // Seconds left at the last start, tick or pause. 0 or less means that the time is up.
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
