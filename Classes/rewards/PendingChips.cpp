/*
 * Adds chips to the wallet's pending amount and later claims them, provided that enough is still
 * pending.
 */
#include "Classes/rewards/PendingChips.h"

#include "app_core/wallet/GenericPrizeClaimHelper.h"
#include "app_core/wallet/UserCurrencyManager.h"

void PendingChips::add(int64_t chips) {
    UserCurrencyManager::getInstance().addToPendingCurrency(ECurrency::COIN, chips);
}

bool PendingChips::pay(int64_t chips, ECurrencySource source, int64_t extraBonus) {
    // Checks and deducts together, so the same chips can't be taken twice. With 300 pending, a
    // first call for 300 leaves 0, and a second one returns false.
    const auto takePending = [chips] {
        UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
        if (wallet.getPendingCurrency(ECurrency::COIN) < chips)
            return false;
        wallet.deductFromPendingCurrency(ECurrency::COIN, chips);
        return true;
    };
    return GenericPrizeClaimHelper::claimOnce(takePending, {GenericPrize::of(ECurrency::COIN, chips)}, source,
                                              {.extraBonus = extraBonus})
        .has_value();
}
