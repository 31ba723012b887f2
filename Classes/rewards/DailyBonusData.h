#pragma once

#include <cstdint>
#include <utility>

// Whether the player may collect the daily bonus, and how much it is. Main thread only.
class DailyBonusData {
public:
    static DailyBonusData& getIns();

    // The day in the calendar and its chips; -1 and 0 when nothing is due.
    std::pair<int, int64_t> getTodaysBonus();
    // Counts as a collection.
    void afterGivingDailyBonus();
};
