#include "Classes/rewards/EntryBonusManager.h"

// Entry bonuses are missing: none is due.

EntryBonusManager& EntryBonusManager::getInstance() {
    static EntryBonusManager instance;
    return instance;
}

bool EntryBonusManager::shouldGiveEntryBonus() const {
    return false;
}

void EntryBonusManager::onEntryBonusGiven() {}
