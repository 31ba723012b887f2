#pragma once

#include <cstdint>
#include <utility>

// Whether the player may collect the daily bonus, and how much it is. He may again after 12 hours, and his streak grows
// as long as he does so within 48. It lives in the preferences and reckons with the server's time. Main thread only.
class DailyBonusData {
public:
    static DailyBonusData& getIns();

    // Days of the streak count from 0.
    int64_t getAmountForBonusIndex(int index) const;
    // The day in the calendar and its chips; -1 and 0 when nothing is due. Asked too late, it ends the streak.
    std::pair<int, int64_t> getTodaysBonus();
    // In seconds: 0 when one is due, -1 without the server's time.
    int64_t getTimeRemainingForNextBonus();
    int getLastCollectedBonusIndex();
    // Counts as a collection.
    void afterGivingDailyBonus();

    int64_t getLastBonusTime() const;
    void setLastBonusTime(int64_t seconds);
};
