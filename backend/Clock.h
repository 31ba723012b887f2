#pragma once

#include <cstdint>
#include <functional>
#include <mutex>

namespace backend {

// What time it is for the players: the machine's, or one that the content names, which runs on from when it is first
// read. Any thread.
class Clock {
public:
    // Answers the milliseconds since 1970 that stand in the content, 0 for none.
    explicit Clock(std::function<int64_t()> written) : writtenMillis(std::move(written)) {}

    // For tests: another clock than the machine's, in milliseconds since 1970, which a player's phone may have set
    // wrong. Before the start.
    void setMachineMillis(std::function<int64_t()> millis) { machineMillis = std::move(millis); }

    // What the app is told, in milliseconds since 1970.
    int64_t toldMillis() const;
    // What everything is reckoned from that depends on the day, in seconds since 1970: the told time and the shift.
    int64_t now() const;
    // Seconds by which a tester has moved the app's clock. Asked on the backend's threads.
    void setShift(std::function<int64_t()> seconds);

private:
    std::function<int64_t()> writtenMillis;
    std::function<int64_t()> machineMillis;

    mutable std::mutex mutex;
    std::function<int64_t()> shiftSeconds;
    // The written time that runs, and bootMicros when it was first read.
    mutable int64_t running = 0;
    mutable int64_t startedMicros = 0;
};

} // namespace backend
