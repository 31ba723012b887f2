#include "Classes/ring_feature/SitNGoEventDataManager.h"

// Events are missing: none is ever on.

SitNGoEventDataManager& SitNGoEventDataManager::getInstance() {
    static SitNGoEventDataManager instance;
    return instance;
}

void SitNGoEventDataManager::parseCDNConfigJsonFile() {}

bool SitNGoEventDataManager::shouldShowTileOnDashboard() const {
    return false;
}
