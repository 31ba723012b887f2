#include "Classes/meta_game/MetaGameSystemManager.h"

#include "app_core/CollectableCount.h"
#include "app_core/GameUserPreferences.h"

// The event is missing: it is never on.

MetaGameSystemManager& MetaGameSystemManager::getInstance() {
    static MetaGameSystemManager instance;
    return instance;
}

void MetaGameSystemManager::parseCDNConfigJsonFile() {}

bool MetaGameSystemManager::shouldShowTileOnDashboard() const {
    return false;
}

std::string MetaGameSystemManager::getTileImagePath() const {
    return "";
}

int64_t MetaGameSystemManager::getUserProgressForTrophy(int) const {
    return 0;
}

int64_t MetaGameSystemManager::getNumOfTrophiesWon(int64_t userId, int collectableId) const {
    const std::string key = "trophy_" + std::to_string(collectableId);
    return collectableCount(userId, collectableId, GameUserPreferences::Inst().getInt64ForKey(key, 0));
}

int64_t MetaGameSystemManager::getNumOfUserKeys() const {
    return 0;
}

void MetaGameSystemManager::increseSingleKeyProgressOnWinning(ECurrencySource, int64_t) {}
