#pragma once

#include <cstdint>
#include <ctime>

// Elapsed time, and calendar days and weeks. The calendar is UTC, whatever the device's zone; timestamps are Unix
// seconds.
class TimeUtils {
public:
    enum class FIRST_DAY_OF_WEEK : int32_t {
        SUNDAY = 0,
        MONDAY = 1,
        TUESDAY = 2,
        WEDNESDAY = 3,
        THURSDAY = 4,
        FRIDAY = 5,
        SATURDAY = 6,
    };

    // Microseconds of a clock that runs on while the device sleeps and does not follow the wall clock.
    static int64_t steadyNow();
    // The same in seconds, for pauses within a run.
    static int64_t steadySecs() { return steadyNow() / 1'000'000; }

    static std::tm epochToTMFormatGMT(int64_t timestamp);
    static int64_t tmToEpoch(std::tm time);

    // Midnight before the timestamp. The flag changes nothing.
    static int64_t getTodaysStartTimestamp(int64_t timestamp, bool flag);
    static int64_t getWeeksStartTimestamp(int64_t timestamp, bool flag, FIRST_DAY_OF_WEEK firstDay);
};
