#include "desktop/StartingWallet.h"

#include "app_core/events/SignalManager.h"
#include "app_core/ui_core/SceneEnum.h"
#include "app_core/wallet/UserCurrencyManager.h"

namespace desktop {

StartingWallet::StartingWallet(Balances wanted) : balances(std::move(wanted)) {
    connection = SignalManager::onSceneChangeEnd.connect([this](int before, int) {
        if (before != SceneEnum::LOADING)
            return;
        UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
        for (const auto& [currency, amount] : balances) {
            // Add battle pass points as if the player had earned them, since setting the balance would unlock no
            // prizes.
            if (currency == ECurrency::BATTLE_PASS_POINTS)
                wallet.changeUserBalance(currency, amount - wallet.getUserBalance(currency),
                                         ECurrencySource::QA_INTERFACE);
            else
                wallet.setUserBalance(currency, amount, ECurrencySource::INIT_USER_BALANCE);
        }
    });
}

} // namespace desktop
