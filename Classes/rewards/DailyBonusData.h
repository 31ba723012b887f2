#pragma once

// Whether the player may collect the daily bonus, and how much it is. Main thread only.
class DailyBonusData {
public:
    static DailyBonusData& getIns();

    // Counts as a collection.
    void afterGivingDailyBonus();
};
