/*
 * Builds table time from a steady clock and an offset that is taken once, and sleeps in naps that
 * both clocks limit.
 */
#include "Classes/cards/TableTime.h"

#include "engine/core/Core.h"

#include <algorithm>
#include <typeinfo>

int64_t tableMillis() {
    const engine::Clock& clock = engine::clock();
    static const int64_t start = clock.wallMicros() - clock.awakeMicros();
    return (start + clock.awakeMicros()) / 1000;
}

void sleepByClock(int64_t micros, const std::function<bool(std::chrono::microseconds nap)>& sleep) {
    using std::chrono::steady_clock;
    constexpr int64_t shortNap = 2000;
    const engine::Clock& clock = engine::clock();
    // A substituted clock may run at another pace, so it is checked again after at most 2 ms. The
    // plain clock gets one nap of full length.
    const int64_t longestNap = typeid(clock) == typeid(engine::Clock) ? micros : shortNap;
    const auto latest = steady_clock::now() + std::chrono::microseconds(micros);
    const int64_t end = clock.awakeMicros() + micros;
    for (int64_t left = micros; left > 0 && steady_clock::now() < latest; left = end - engine::clock().awakeMicros()) {
        if (!sleep(std::chrono::microseconds(std::min(left, longestNap))))
            return;
    }
}
