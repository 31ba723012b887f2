#pragma once

#include <cstdint>
#include <functional>
#include <mutex>

namespace backend {

// The time for the players: the machine's, or one that is set in the content and continues from when it's first read.
// Thread-safe.
class Clock {
public:
    // `written` returns the time that is set in the content, in milliseconds since 1970, or 0 without one.
    explicit Clock(std::function<int64_t()> written) : writtenMillis(std::move(written)) {}

    // Replaces the machine's clock, in milliseconds since 1970. Needed by tests that set the machine's clock to
    // simulate a phone with the wrong time. Call this before the backend starts.
    void setMachineMillis(std::function<int64_t()> millis) { machineMillis = std::move(millis); }

    // The time that the app receives, in milliseconds since 1970.
    int64_t toldMillis() const;
    // The time for everything that depends on the date, in seconds since 1970: toldMillis() plus the shift.
    int64_t now() const;
    // Sets a function that returns by how many seconds a tester has moved the app's clock. It's called on the backend's
    // threads.
    void setShift(std::function<int64_t()> seconds);

private:
    std::function<int64_t()> writtenMillis;
    std::function<int64_t()> machineMillis;

    mutable std::mutex mutex;
    std::function<int64_t()> shiftSeconds;
    // The time from the content that is in use, and bootMicros() when it was first read.
    mutable int64_t running = 0;
    mutable int64_t startedMicros = 0;
};

} // namespace backend
