/*
 * Stores the clock reading at which the time runs out, and subtracts the current reading from it
 * at each tick.
 */
#include "app_core/ui_core/Countdown.h"

#include "app_core/events/GameClock.h"
#include "app_core/events/TimeUtils.h"

void Countdown::start(int64_t seconds) {
    left = seconds;
    // While the clock is unknown, now() is -1 and `end` has no meaning. tick() sets it at the
    // first known reading, before using it.
    endKnown = now() >= 0;
    end = now() + seconds;
    paused = false;
    over = false;
}

bool Countdown::tick() {
    if (over || paused)
        return false;
    if (const int64_t time = now(); time >= 0) {
        if (!endKnown)
            end = time + left;
        endKnown = true;
        left = std::max<int64_t>(end - time, 0);
    }
    over = left <= 0;
    return over;
}

void Countdown::pause() {
    if (paused)
        return;
    // Freezes the remainder: if 30 seconds are left here, resume() sets a new end 30 seconds
    // ahead.
    if (endKnown && !over)
        left = std::max<int64_t>(end - now(), 0);
    paused = true;
}

void Countdown::resume() {
    if (!paused)
        return;
    paused = false;
    endKnown = now() >= 0;
    end = now() + left;
}

// Returns the seconds of the clock that the countdown uses, or -1 while the server's time is needed but unknown.
int64_t Countdown::now() const {
    if (!serverTime)
        return TimeUtils::steadySecs();
    return GameClock::isServerTimeKnown() ? GameClock::now() : -1;
}
