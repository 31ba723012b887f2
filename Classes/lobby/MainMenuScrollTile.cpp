#include "Classes/lobby/MainMenuScrollTile.h"

#include "Classes/lobby/BuyInSettingsPopup.h"
#include "Classes/shell/SceneEnum.h"
#include "Classes/shell/SceneManager.h"
#include "app_core/UserCurrencyManager.h"

// The tile itself and the questions before a table are missing.

void MainMenuScrollTile::checkBalanceAndShowBuyInPopup(EGameId, EGameVariation, EConnectionMode,
                                                       const std::shared_ptr<SagaMapLocationInfo>&,
                                                       const std::shared_ptr<UserSagaMapLocationInfo>&, int) {}

void MainMenuScrollTile::showBuyInPopup(EGameId, EGameVariation, EConnectionMode,
                                        const std::shared_ptr<SagaMapLocationInfo>&,
                                        const std::shared_ptr<UserSagaMapLocationInfo>&, int) {}

engine::RefPtr<BuyInSettingsPopup> MainMenuScrollTile::showBuyInV1(const std::string&, BuyInFn) {
    return nullptr;
}

void MainMenuScrollTile::startGame(int64_t chips, int64_t gems) {
    SceneManager::getInst()->setBuyInAmount(chips);
    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    wallet.initializeInGameCurrency(ECurrency::COIN, chips);
    wallet.initializeInGameCurrency(ECurrency::GEMS, gems);
    SceneManager::getInst()->changeScene(SceneEnum::IN_GAME);
}

int64_t MainMenuScrollTile::applyLimitForTrellanoGameMode(int64_t amount) {
    return amount;
}
