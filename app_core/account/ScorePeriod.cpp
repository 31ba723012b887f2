#include "app_core/account/ScorePeriod.h"

#include "app_core/account/EScoreDurationType.h"

namespace {

constexpr int64_t hour = 60 * 60;
constexpr int64_t day = 24 * hour;
constexpr int64_t week = 7 * day;
// The first Monday in Unix time was 5 January 1970.
constexpr int64_t firstMonday = 4 * day;

} // namespace

ScorePeriod ScorePeriod::at(EScoreDurationType duration, int64_t moment) {
    const auto from = [moment](int64_t first, int64_t length) {
        const int64_t start = first + (moment - first) / length * length;
        return ScorePeriod{start, start + length};
    };
    switch (duration) {
    case EScoreDurationType::HOURLY:
        return from(0, hour);
    case EScoreDurationType::DAILY:
        return from(0, day);
    case EScoreDurationType::WEEKLY:
        return from(firstMonday, week);
    default:
        return {};
    }
}
