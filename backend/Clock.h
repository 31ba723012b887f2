#pragma once

#include <cstdint>
#include <functional>
#include <mutex>

namespace backend {

// The time that the backend and the game use. Normally, it's the machine's time. If a content file sets another time,
// the clock starts with that one and runs on. Thread-safe.
class Clock {
public:
    // `written` returns the time that the content file sets, in milliseconds since 1970, or 0 if it sets none.
    explicit Clock(std::function<int64_t()> written) : writtenMillis(std::move(written)) {}

    // Replaces the machine's clock, in milliseconds since 1970. Needed by tests that set the machine's clock to
    // simulate a phone with the wrong time. Call this before the backend starts.
    void setMachineMillis(std::function<int64_t()> millis) { machineMillis = std::move(millis); }

    // The time that the backend reports to the app, in milliseconds since 1970.
    int64_t toldMillis() const;
    // The time for everything that depends on the date, in seconds since 1970: toldMillis() plus the tester's shift.
    int64_t now() const;
    // Sets a function that returns by how many seconds a tester has moved the app's clock. It's called on the backend's
    // threads.
    void setShift(std::function<int64_t()> seconds);

private:
    std::function<int64_t()> writtenMillis;
    std::function<int64_t()> machineMillis;

    mutable std::mutex mutex;
    std::function<int64_t()> shiftSeconds;
    // The time that the content file sets, in milliseconds since 1970.
    mutable int64_t running = 0;
    // The value of bootMicros() when that time was first read.
    mutable int64_t startedMicros = 0;
};

} // namespace backend
