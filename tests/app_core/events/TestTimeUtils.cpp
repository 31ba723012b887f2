/*
 * Computes the starts of days and weeks under two time zones and expects the same UTC results in
 * both. Each case gives one UTC midnight and the week starts that belong to it.
 */
#include "app_core/events/TimeUtils.h"

#include <gtest/gtest.h>

using enum TimeUtils::FIRST_DAY_OF_WEEK;

// The calendar uses UTC, so the device's time zone must not matter.
TEST(TimeUtils, DaysAndWeeksDoNotDependOnTheTimeZone) {
    constexpr int64_t day = 86400;
    constexpr int64_t sunday = 1691280000; // 6 August 2023
    struct Case {
        int64_t midnight;
        int64_t weekFromSunday;
        int64_t weekFromMonday;
        int64_t weekFromSaturday;
    };
    const Case cases[] = {
        {sunday, sunday, sunday - 6 * day, sunday - day},
        {sunday + day, sunday, sunday + day, sunday - day},
        {sunday + 2 * day, sunday, sunday + day, sunday - day},
        {sunday + 6 * day, sunday, sunday + day, sunday + 6 * day},
    };
    for (const char* zone : {"Asia/Kolkata", "America/Los_Angeles"}) {
        setenv("TZ", zone, 1);
        // The C library rereads TZ here. At UTC midnight it's still the previous day in Los
        // Angeles, and in the day's last second it's already the next one in Kolkata, so local
        // time would give wrong starts.
        tzset();
        for (const Case& c : cases)
            for (const int64_t time : {c.midnight, c.midnight + 30600, c.midnight + day - 1}) {
                EXPECT_EQ(TimeUtils::getTodaysStartTimestamp(time, true), c.midnight);
                EXPECT_EQ(TimeUtils::getWeeksStartTimestamp(time, false, SUNDAY), c.weekFromSunday);
                EXPECT_EQ(TimeUtils::getWeeksStartTimestamp(time, true, MONDAY), c.weekFromMonday);
                EXPECT_EQ(TimeUtils::getWeeksStartTimestamp(time, false, SATURDAY), c.weekFromSaturday);
                EXPECT_EQ(TimeUtils::tmToEpoch(TimeUtils::epochToTMFormatGMT(time)), time);
            }
    }
}
