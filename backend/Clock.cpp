/*
 * Derives the time from a written start time plus what the boot clock has counted since, or from
 * the machine's clock if none is written.
 */
#include "backend/Clock.h"

#include "engine/core/Core.h"

namespace backend {

int64_t Clock::toldMillis() const {
    const int64_t written = writtenMillis();
    std::lock_guard lock(mutex);
    // A changed value restarts the count.
    if (written != running) {
        running = written;
        startedMicros = engine::clock().bootMicros();
    }
    if (running <= 0)
        return machineMillis ? machineMillis() : engine::clock().wallMicros() / 1000;
    return running + (engine::clock().bootMicros() - startedMicros) / 1000;
}

int64_t Clock::now() const {
    std::function<int64_t()> shift;
    {
        // Copied so that the function runs without the lock, which toldMillis() takes too.
        std::lock_guard lock(mutex);
        shift = shiftSeconds;
    }
    return toldMillis() / 1000 + (shift ? shift() : 0);
}

void Clock::setShift(std::function<int64_t()> seconds) {
    std::lock_guard lock(mutex);
    shiftSeconds = std::move(seconds);
}

} // namespace backend
