#pragma once

#include <cstdint>

enum class EScoreDurationType : int32_t;

// One period of a ranking, in Unix seconds. The end is exclusive. Days follow GMT, and weeks begin on Monday.
struct ScorePeriod {
    int64_t start = 0;
    int64_t end = 0;

    // Returns the period that contains this moment, or an empty one for durations longer than a week.
    static ScorePeriod at(EScoreDurationType duration, int64_t moment);
    // Returns the period that is `count` periods earlier.
    ScorePeriod before(int64_t count) const { return {start - count * (end - start), end - count * (end - start)}; }
};
