#pragma once

#include <cstdint>

enum class EScoreDurationType : int32_t;

// One period of a ranking, by GMT; weeks begin on Monday. Unix seconds; the end does not belong to it.
struct ScorePeriod {
    int64_t start = 0;
    int64_t end = 0;

    // Empty for longer ones than a week.
    static ScorePeriod at(EScoreDurationType duration, int64_t moment);
    // So many periods before this one.
    ScorePeriod before(int64_t count) const { return {start - count * (end - start), end - count * (end - start)}; }
};
