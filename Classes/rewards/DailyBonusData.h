#pragma once

#include <cstdint>
#include <utility>

// The time and the amount of the daily bonus. The player can collect one every 12 hours. Their streak continues if they
// collect it within 48 hours, and otherwise starts again. Stored in the preferences, with the server's time. Main
// thread only.
class DailyBonusData {
public:
    static DailyBonusData& getIns();

    // Returns the chips for a day of the streak. The first day is 0.
    int64_t getAmountForBonusIndex(int index) const;
    // Returns the day in the calendar and its chips, or -1 and 0 if there is no bonus now. Resets the streak if the
    // last bonus was collected too long ago.
    std::pair<int, int64_t> getTodaysBonus();
    // Returns the seconds until the next bonus, 0 if there is one now, or -1 if the server's time is unknown.
    int64_t getTimeRemainingForNextBonus();
    int getLastCollectedBonusIndex();
    // Records that the bonus was collected.
    void afterGivingDailyBonus();

    int64_t getLastBonusTime() const;
    void setLastBonusTime(int64_t seconds);
};
