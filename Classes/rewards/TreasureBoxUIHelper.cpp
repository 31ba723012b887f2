#include "Classes/rewards/TreasureBoxUIHelper.h"

// Treasure boxes are missing: none opens, and none gives anything.

TreasureBoxUIHelper& TreasureBoxUIHelper::getInstance() {
    static TreasureBoxUIHelper instance;
    return instance;
}

void TreasureBoxUIHelper::showTreasureBoxPopup(int, ECurrencySource, const std::map<std::string, std::string>&) {}

void TreasureBoxUIHelper::showTreasureBoxInfoPopup(int) {}
