#pragma once

#include "app_core/settings/EGameFeature.h"

// Can lock features of the lobby until the player has enough XP, in the Teen Patti edition. No edition uses this now.
// Main thread only.
class FeatureLockManager {
public:
    static FeatureLockManager& getInstance();

    // Locking is disabled by default.
    void setLockingEnabled(bool enabled) { lockingEnabled = enabled; }
    int64_t getRequiredXP(EGameFeature feature) const;
    bool isLocked(EGameFeature feature) const;

private:
    FeatureLockManager() = default;

    bool lockingEnabled = false;
};
