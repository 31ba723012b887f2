#include "Classes/rewards/DailyBonusData.h"

// The daily bonus is missing: nothing is recorded.

DailyBonusData& DailyBonusData::getIns() {
    static DailyBonusData instance;
    return instance;
}

void DailyBonusData::afterGivingDailyBonus() {}
