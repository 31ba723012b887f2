#pragma once

#include "app_core/events/Signal.h"
#include "app_core/wallet/ECurrency.h"

#include <cstdint>

// Creates future events for level-ups, full piggy banks and new collectables, and counts the badges for new
// collectables. Level-ups and new collectables are only recorded after the first getInstance(). Main thread only.
class FutureEventHelper {
public:
    static FutureEventHelper& getInstance();

    // Records the chips earned for the levels from fromLevel + 1 to toLevel. Only XP and fame points have such rewards.
    void createRewardForCurrencyLevelUp(ECurrency currency, int fromLevel, int toLevel);
    void createForPiggyFillAnimation(int64_t amount);

    // Despite its name, adds a badge for the collectable.
    void clearForNewCollectableNotifs(int collectableId, int collectableType);
    // Removes the badges of all collectables of the type.
    void clearForNewCollectableNotifs(int collectableType);

    int getNotifCountForNewCollectables(int collectableType) const;
    int getNotifCountForNewCollectable(int collectableId) const;
    int getNotifCountOnDashboardProfile() const;

private:
    FutureEventHelper();
    void initializeSignals();

    ScopedConnection balanceConnection;
    ScopedConnection collectableConnection;
};
