#pragma once

#include <cstdint>
#include <ctime>

// Elapsed time, and calendar days and weeks. The calendar is in UTC, whatever the device's time zone. Timestamps are in
// Unix seconds.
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

    // Monotonic time in microseconds. It continues while the device sleeps, and doesn't depend on the device's date and
    // time.
    static int64_t steadyNow();
    // Monotonic time in seconds, for measuring intervals within one run of the app.
    static int64_t steadySecs() { return steadyNow() / 1'000'000; }

    static std::tm epochToTMFormatGMT(int64_t timestamp);
    static int64_t tmToEpoch(std::tm time);

    // Returns the last midnight before the timestamp. The flag is ignored.
    static int64_t getTodaysStartTimestamp(int64_t timestamp, bool flag);
    static int64_t getWeeksStartTimestamp(int64_t timestamp, bool flag, FIRST_DAY_OF_WEEK firstDay);
};
