#pragma once

#include "app_core/settings/EGameFeature.h"

// Locks features of the lobby until the player has enough XP. Only the Teen Patti edition locks any. Main thread only.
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
