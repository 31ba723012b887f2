#include "Classes/rewards/StaticTreasureBoxData.h"

// Treasure boxes are missing: they are not filled.

StaticTreasureBoxData& StaticTreasureBoxData::getInstance() {
    static StaticTreasureBoxData instance;
    return instance;
}

void StaticTreasureBoxData::initializeAllData() {}
