#include "Classes/rewards/FestiveBonusManager.h"

// Festive bonuses are missing: none is due.

FestiveBonusManager& FestiveBonusManager::getInstance() {
    static FestiveBonusManager instance;
    return instance;
}

bool FestiveBonusManager::shouldGiveBonus() const {
    return false;
}

void FestiveBonusManager::onBonusGiven() {}
