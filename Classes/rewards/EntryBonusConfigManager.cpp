#include "Classes/rewards/EntryBonusConfigManager.h"

// Entry bonuses are missing: the days are not kept.

EntryBonusConfigManager& EntryBonusConfigManager::getInstance() {
    static EntryBonusConfigManager instance;
    return instance;
}

void EntryBonusConfigManager::addBonusSpec(const EntryBonusSpec&) {}
