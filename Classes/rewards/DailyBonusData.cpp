#include "Classes/rewards/DailyBonusData.h"

// The daily bonus is missing: nothing is due, and nothing is recorded.

DailyBonusData& DailyBonusData::getIns() {
    static DailyBonusData instance;
    return instance;
}

std::pair<int, int64_t> DailyBonusData::getTodaysBonus() {
    return {-1, 0};
}

void DailyBonusData::afterGivingDailyBonus() {}
