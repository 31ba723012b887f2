#include "Classes/buy_in/WayToTable.h"

#include "Classes/buy_in/BuyInSettingsPopup.h"
#include "Classes/store/LowMoneyPopup.h"
#include "Classes/store/ShopMainPopup.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/SceneEnum.h"
#include "app_core/wallet/InsufficientBalanceError.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/core/Core.h"

bool WayToTable::isBroke() {
    return UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN) <= AppConfig::Ins().minCoinBalanceToPlay;
}

bool WayToTable::checkBalance() {
    if (isBroke())
        showLowMoneyPopup({EInsufficientBalanceErrorType::INSUFFICIENT_BALANCE, ECurrency::COIN,
                           AppConfig::Ins().minCoinBalanceToPlay});
    return !isBroke();
}

void WayToTable::showLowMoneyPopup(const InsufficientBalanceError& error) {
    if (error.type == EInsufficientBalanceErrorType::NONE)
        return;
    LowMoneyPopup::show(error.currency, [needsChips = error.currency == ECurrency::COIN] {
        ShopMainPopup::showTab(needsChips ? ShopMainPopup::EShopMainPopupTab::CHIPS
                                          : ShopMainPopup::EShopMainPopupTab::GEMS);
    });
}

engine::RefPtr<BuyInSettingsPopup> WayToTable::askForBuyIn(const std::string& csbPath, BuyInFn onOk) {
    BaseSceneManager* scenes = BaseSceneManager::getInst();
    const EGameId game = scenes->getCurrentGameId();
    const EGameVariation variation = scenes->getCurrentGameVariation();
    const EConnectionMode mode = scenes->getCurrentConnectionMode();
    const int64_t balance = UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN);
    const int64_t maximum =
        BuyInSettingsPopup::applyLimitForTrellanoGameMode(std::min(balance, AppConfig::Ins().max_buy_in_amount));
    auto popup = BuyInSettingsPopup::show(csbPath, game, variation, mode, balance, maximum, 0);
    if (popup)
        popup->setOKCallback([=, onOk = std::move(onOk)](BuyInSettingsPopup* answered) {
            // A player can open two buy-in popups by tapping with two fingers. Closing the upper one clears the
            // selected table for both, so select it again.
            if (answered->isOkChosen())
                scenes->setContextVariables(game, variation, mode);
            if (answered->isOkChosen() && onOk)
                onOk(answered);
            finishBuyIn(answered->isOkChosen(), answered->getSelectedAmount());
        });
    return popup;
}

void WayToTable::finishBuyIn(bool ok, int64_t chips) {
    if (ok)
        sitDown(chips, 0);
    else
        BaseSceneManager::getInst()->clearConnectionContext();
}

void WayToTable::sitDown(int64_t chips, int64_t gems, const std::function<void()>& chooseTable) {
    // A player who taps with two fingers can call this twice before they have left the current table.
    static bool isLeaving = false;
    if (isLeaving)
        return;
    const auto sit = [chips, gems, chooseTable] {
        BaseSceneManager& scenes = *BaseSceneManager::getInst();
        UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
        // The last table may have taken some of the chips since the player chose the amount.
        const int64_t left = std::min(chips, wallet.getUserBalance(ECurrency::COIN));
        if (left < chips && isBroke()) {
            scenes.changeScene(SceneEnum::MAIN_MENU);
            checkBalance();
            return;
        }
        if (chooseTable)
            chooseTable();
        scenes.setBuyInAmount(left);
        wallet.initializeInGameCurrency(ECurrency::COIN, left);
        wallet.initializeInGameCurrency(ECurrency::GEMS, gems);
        scenes.changeScene(SceneEnum::IN_GAME);
    };
    if (!BaseSceneManager::getInst()->getGameManager()) {
        sit();
        return;
    }
    askBeforeLoss([sit] {
        if (std::exchange(isLeaving, true))
            return;
        // The last table still changes the wallet while the player leaves it. Set the chips for the next table only
        // afterwards.
        BaseSceneManager::getInst()->disconnectBeforeSceneChage();
        engine::onMainThread([sit] {
            isLeaving = false;
            sit();
        });
    });
}
