#include "Classes/lobby/MainMenuScrollTile.h"

#include "Classes/buy_in/BuyInSettingsPopup.h"
#include "Classes/buy_in/WayToTable.h"
#include "Classes/lobby/unused/BuyInSettingsPopupV2.h"
#include "Classes/ring_feature/SitNGoAndChaadarSelectionPopupHelper.h"
#include "Classes/world_tour/SagaMapUIUtils.h"
#include "Classes/world_tour/WorldTourPopup.h"
#include "app_core/settings/Editions.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/unused/DiscreteSelectionPopup.h"
#include "zvui/GenericTwoButtonPopupV2.h"

void MainMenuScrollTile::checkBalanceAndShowBuyInPopup(EGameId game, EGameVariation variation, EConnectionMode mode,
                                                       const std::shared_ptr<SagaMapLocationInfo>& location,
                                                       const std::shared_ptr<UserSagaMapLocationInfo>& userLocation,
                                                       int unused) {
    if (WayToTable::checkBalance())
        showBuyInPopup(game, variation, mode, location, userLocation, unused);
}

void MainMenuScrollTile::showBuyInPopup(EGameId game, EGameVariation variation, EConnectionMode mode,
                                        const std::shared_ptr<SagaMapLocationInfo>& location,
                                        const std::shared_ptr<UserSagaMapLocationInfo>& userLocation, int) {
    BaseSceneManager::getInst()->setContextVariables(game, variation, mode);
    if (location && userLocation)
        SagaMapUIUtils::showBuyInPopup(*location, *userLocation);
    else if (game == EGameId::CHAADAR)
        SitNGoAndChaadarSelectionPopupHelper::showSelectionPopup(game);
    else if (const auto popup = WayToTable::askForBuyIn("", nullptr); popup && !isTeenPattiEdition())
        popup->changeLocationTexture("csd_resources/ui/common/background_shine2.jpg");
}

engine::RefPtr<BuyInSettingsPopup> MainMenuScrollTile::showBuyInV1(const std::string& csbPath, BuyInFn onOk) {
    return WayToTable::askForBuyIn(csbPath, std::move(onOk));
}

void MainMenuScrollTile::startGame(int64_t chips, int64_t gems) {
    WayToTable::sitDown(chips, gems);
}

int64_t MainMenuScrollTile::applyLimitForTrellanoGameMode(int64_t amount) {
    return BuyInSettingsPopup::applyLimitForTrellanoGameMode(amount);
}

void MainMenuScrollTile::onBuyInPokerDescreteClicked(DiscreteSelectionPopup* popup) {
    WayToTable::finishBuyIn(popup->isOkChosen(), popup->getSelectedAmount());
}

void MainMenuScrollTile::onBuyInSettingV2PopupOKClicked(BuyInSettingsPopupV2* popup) {
    WayToTable::finishBuyIn(popup->isOkChosen(), popup->getSelectedAmount());
}

void MainMenuScrollTile::showLowMoneyPopup(const InsufficientBalanceError& error) {
    WayToTable::showLowMoneyPopup(error);
}

void MainMenuScrollTile::checkAndShowSagamapPopup() {
    WorldTourPopup::showPopupOrError();
}
