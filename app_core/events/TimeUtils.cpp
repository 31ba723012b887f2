/*
 * Finds the start of a day or week by splitting a timestamp into UTC fields and subtracting what
 * has passed since. Days in Unix time all have 86400 seconds, so plain subtraction is enough.
 */
#include "app_core/events/TimeUtils.h"

#include "engine/core/Core.h"

namespace {

constexpr int64_t secondsOfDay = 86400;

int64_t secondsSinceMidnight(const std::tm& time) {
    return time.tm_sec + 60 * (time.tm_min + 60 * time.tm_hour);
}

} // namespace

int64_t TimeUtils::steadyNow() {
    return engine::clock().bootMicros();
}

std::tm TimeUtils::epochToTMFormatGMT(int64_t timestamp) {
    const auto seconds = static_cast<time_t>(timestamp);
    std::tm time{};
    gmtime_r(&seconds, &time);
    return time;
}

int64_t TimeUtils::tmToEpoch(std::tm time) {
    return timegm(&time);
}

int64_t TimeUtils::getTodaysStartTimestamp(int64_t timestamp, bool) {
    return timestamp - secondsSinceMidnight(epochToTMFormatGMT(timestamp));
}

int64_t TimeUtils::getWeeksStartTimestamp(int64_t timestamp, bool, FIRST_DAY_OF_WEEK firstDay) {
    const std::tm time = epochToTMFormatGMT(timestamp);
    // Adding 7 prevents a negative remainder. On a Sunday (0), with weeks that start on Monday
    // (1), (0 - 1 + 7) % 7 goes back 6 days.
    const int daysBack = (time.tm_wday - static_cast<int>(firstDay) + 7) % 7;
    return timestamp - secondsSinceMidnight(time) - daysBack * secondsOfDay;
}
