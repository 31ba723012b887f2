/*
 * Compares the player's XP with the amount that a feature requires, which is 0 unless locking is
 * enabled in the Teen Patti edition.
 */
#include "app_core/settings/FeatureLockManager.h"

#include "app_core/settings/Editions.h"
#include "app_core/wallet/UserCurrencyManager.h"

namespace {

// Required XP, indexed by EGameFeature minus 1. Later features need none.
constexpr int64_t requiredXP[] = {30, 0, 10, 30, 30, 0, 0, 30, 0, 0, 0, 30};

} // namespace

FeatureLockManager& FeatureLockManager::getInstance() {
    static FeatureLockManager instance;
    return instance;
}

int64_t FeatureLockManager::getRequiredXP(EGameFeature feature) const {
    // POKER_ONLINE, number 1, gets index 0 and needs 30 XP. NONE wraps around to the largest
    // size_t, so the range check below rejects it.
    const auto index = static_cast<size_t>(feature) - 1;
    if (!lockingEnabled || !isTeenPattiEdition() || index >= std::size(requiredXP))
        return 0;
    return requiredXP[index];
}

bool FeatureLockManager::isLocked(EGameFeature feature) const {
    return UserCurrencyManager::getInstance().getUserBalance(ECurrency::XP) < getRequiredXP(feature);
}
