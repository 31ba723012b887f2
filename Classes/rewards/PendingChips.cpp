#include "Classes/rewards/PendingChips.h"

#include "app_core/settings/GameUserPreferences.h"
#include "app_core/wallet/UserCurrencyManager.h"

void PendingChips::add(int64_t chips) {
    UserCurrencyManager::getInstance().addToPendingCurrency(ECurrency::COIN, chips);
}

bool PendingChips::pay(int64_t chips, ECurrencySource source, int64_t extraBonus) {
    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    if (wallet.getPendingCurrency(ECurrency::COIN) < chips)
        return false;
    const GameUserPreferences::OneWrite together;
    wallet.deductFromPendingCurrency(ECurrency::COIN, chips);
    wallet.changeUserBalance(ECurrency::COIN, chips, source, {}, extraBonus);
    return true;
}
