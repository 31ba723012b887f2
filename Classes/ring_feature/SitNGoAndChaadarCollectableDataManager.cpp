#include "Classes/ring_feature/SitNGoAndChaadarCollectableDataManager.h"

// Rings are missing: none is earned.

SitNGoAndChaadarCollectableDataManager& SitNGoAndChaadarCollectableDataManager::getInstance() {
    static SitNGoAndChaadarCollectableDataManager instance;
    return instance;
}

bool SitNGoAndChaadarCollectableDataManager::checkAndResetSitngoStreakEventProgress() {
    return false;
}
