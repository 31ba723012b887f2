/*
 * Counts a user's collectables from the local collection or, for anyone else, from the full
 * profile.
 */
#include "app_core/CollectableCount.h"

#include "app_core/UserCollectableManagerV2.h"
#include "app_core/UserDetailManager.h"
#include "app_core/UserFullProfileDataManager.h"

int64_t collectableCount(int64_t userId, int32_t collectableId, int64_t wonOnThisDevice) {
    if (userId == UserDetailManager::localUserId()) {
        const auto owned = UserCollectableManagerV2::getInstance().getUserCollectableById(userId, collectableId);
        // The larger count wins: 5 won here against 3 stored gives 5.
        return std::max(wonOnThisDevice, owned ? owned->count : 0);
    }
    // wonOnThisDevice plays no part for other users; without a profile or entry the count is 0.
    const auto profile = UserFullProfileDataManager::getInstance().getUserFullProfile(userId);
    const auto owned = profile ? profile->getUserCollectableV2(collectableId) : nullptr;
    return owned ? owned->count : 0;
}
