#pragma once

// A timer that repeats. Times are in seconds.
struct Interval {
    float left;
    float period;

    // Counts down by `seconds`. Returns true when the time is up, and starts the next period.
    bool passed(float seconds) {
        left -= seconds;
        if (left > 0)
            return false;
        left = period;
        return true;
    }
};
