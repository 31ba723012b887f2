#include "desktop/StartingWallet.h"

#include "app_core/SignalManager.h"
#include "app_core/UserCurrencyManager.h"
#include "app_core/ui_core/SceneEnum.h"

namespace desktop {

StartingWallet::StartingWallet(Balances wanted) : balances(std::move(wanted)) {
    connection = SignalManager::onSceneChangeEnd.connect([this](int before, int) {
        if (before == SceneEnum::LOADING)
            for (const auto& [currency, amount] : balances)
                UserCurrencyManager::getInstance().setUserBalance(currency, amount, ECurrencySource::INIT_USER_BALANCE);
    });
}

} // namespace desktop
