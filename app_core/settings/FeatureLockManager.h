#pragma once

#include "app_core/settings/EGameFeature.h"

// Decides which features of the lobby still wait for more XP. Main thread only.
class FeatureLockManager {
public:
    static FeatureLockManager& getInstance();

    // Off at the start: nothing is locked.
    void setLockingEnabled(bool enabled) { lockingEnabled = enabled; }
    int64_t getRequiredXP(EGameFeature feature) const;
    bool isLocked(EGameFeature feature) const;

private:
    FeatureLockManager() = default;

    bool lockingEnabled = false;
};
