#pragma once

#include "app_core/events/Signal.h"
#include "app_core/wallet/ECurrency.h"

#include <cstdint>

// Turns level-ups, filled piggy banks and new collectables into future events, and counts the badges that those make.
// Nothing is recorded before the first getInstance. Main thread only.
class FutureEventHelper {
public:
    static FutureEventHelper& getInstance();

    // The chips for all levels behind fromLevel up to toLevel, of XP or fame points.
    void createRewardForCurrencyLevelUp(ECurrency currency, int fromLevel, int toLevel);
    void createForPiggyFillAnimation(int64_t amount);

    // With a collectable it adds that one's badge; with a type alone it removes the badges of the type.
    void clearForNewCollectableNotifs(int collectableId, int collectableType);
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
