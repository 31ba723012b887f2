/*
 * Counts a player's collectables, using the collectable manager for the local player and the
 * profile for others.
 */
#include "app_core/collectables/CollectableCount.h"

#include "app_core/account/UserDetailManager.h"
#include "app_core/account/UserFullProfileDataManager.h"
#include "app_core/collectables/UserCollectableManagerV2.h"

int64_t collectableCount(int64_t userId, int32_t collectableId, int64_t wonOnThisDevice) {
    if (userId == UserDetailManager::localUserId()) {
        const auto owned = UserCollectableManagerV2::getInstance().getUserCollectableById(userId, collectableId);
        // The larger number wins: 2 in the manager and 3 won on this device give 3.
        return std::max(wonOnThisDevice, owned ? owned->count : 0);
    }
    const auto profile = UserFullProfileDataManager::getInstance().getUserFullProfile(userId);
    const auto owned = profile ? profile->getUserCollectableV2(collectableId) : nullptr;
    return owned ? owned->count : 0;
}
