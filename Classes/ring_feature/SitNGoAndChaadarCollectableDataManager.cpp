#include "Classes/ring_feature/SitNGoAndChaadarCollectableDataManager.h"

#include "app_core/CollectableCount.h"
#include "app_core/GameSpecificUserPrefences.h"
#include "app_core/GameUserPreferences.h"

// Crowns are missing: no tournament earns any, and so no further trophy.

SitNGoAndChaadarCollectableDataManager& SitNGoAndChaadarCollectableDataManager::getInstance() {
    static SitNGoAndChaadarCollectableDataManager instance;
    return instance;
}

int64_t SitNGoAndChaadarCollectableDataManager::getNumOfTrophiesWon(int64_t userId, int ringId) const {
    // Both games count under the same name.
    const std::string key = GameSpecificUserPrefences::getKeyForSitNGoTrophyWon(ringId);
    return collectableCount(userId, ringId, GameUserPreferences::Inst().getIntegerForKey(key, 0));
}

void SitNGoAndChaadarCollectableDataManager::grantGameOverRewards(EGameId, int64_t, int, int64_t) {}

bool SitNGoAndChaadarCollectableDataManager::checkAndResetSitngoStreakEventProgress() {
    return false;
}
