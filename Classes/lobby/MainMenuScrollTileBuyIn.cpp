#include "Classes/lobby/MainMenuScrollTile.h"

#include "Classes/buy_in/BuyInSettingsPopup.h"
#include "Classes/lobby/BuyInSettingsPopupV2.h"
#include "Classes/ring_feature/SitNGoAndChaadarSelectionPopupHelper.h"
#include "Classes/shell/SceneManager.h"
#include "Classes/store/ShopMainPopup.h"
#include "Classes/world_tour/SagaMapLocationInfo.h"
#include "Classes/world_tour/SagaMapManager.h"
#include "Classes/world_tour/SagaMapUIUtils.h"
#include "Classes/world_tour/UserSagaMapLocationInfo.h"
#include "Classes/world_tour/WorldTourPopup.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/Editions.h"
#include "app_core/ui_core/DiscreteSelectionPopup.h"
#include "app_core/ui_core/SceneEnum.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/InsufficientBalanceError.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "zvui/GenericTwoButtonPopupV2.h"
#include "zvui/PopupButton.h"

namespace {

constexpr const char* worldTourTitle = "Vivid Idoz Izerizido";

// What every buy-in popup leads to: the table, or nothing at all.
void finishBuyIn(bool ok, int64_t chips) {
    if (ok)
        MainMenuScrollTile::startGame(chips, 0);
    else
        SceneManager::getInst()->clearConnectionContext();
}

void showWorldTourBuyIn(const SagaMapLocationInfo& location, const UserSagaMapLocationInfo& userLocation) {
    SagaMapManager& worldTour = SagaMapManager::getInstance();
    const auto popup = MainMenuScrollTile::showBuyInV1(worldTour.getPathForBuyInPopupCSB(),
                                                       [&worldTour, id = location.locationId](BuyInSettingsPopup*) {
                                                           worldTour.currentLocationId = id;
                                                           worldTour.hasAutoZoomed = false;
                                                       });
    if (!popup)
        return;
    const auto reward = [&location](ECurrency currency) {
        return GenericPrize::getCurrencyPrizeFromVector(location.completionRewards, static_cast<int32_t>(currency));
    };
    popup->changeLocationTexture(worldTour.getPathForBuyInPopupLocationImage(userLocation.locationId));
    popup->setLocationName(location.getVisibleNameCaps());
    popup->setProgressPoints(userLocation.pointsCollected, location.pointsRequiredToComplete);
    if (isTeenPattiEdition())
        ZvUI::setuiTextRecursive(popup, "title_0", worldTourTitle, false, true);
    popup->setRewardChipsAmount(reward(ECurrency::COIN));
    popup->setRewardGemsAmount(reward(ECurrency::GEMS));
    SagaMapUIUtils::replaceTravelPointIconRecursive(popup, location.locationId);
}

} // namespace

void MainMenuScrollTile::checkBalanceAndShowBuyInPopup(EGameId game, EGameVariation variation, EConnectionMode mode,
                                                       const std::shared_ptr<SagaMapLocationInfo>& location,
                                                       const std::shared_ptr<UserSagaMapLocationInfo>& userLocation,
                                                       int unused) {
    const int64_t least = AppConfig::Ins().minCoinBalanceToPlay;
    if (UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN) <= least)
        showLowMoneyPopup({EInsufficientBalanceErrorType::INSUFFICIENT_BALANCE, ECurrency::COIN, least});
    else
        showBuyInPopup(game, variation, mode, location, userLocation, unused);
}

void MainMenuScrollTile::showBuyInPopup(EGameId game, EGameVariation variation, EConnectionMode mode,
                                        const std::shared_ptr<SagaMapLocationInfo>& location,
                                        const std::shared_ptr<UserSagaMapLocationInfo>& userLocation, int) {
    SceneManager::getInst()->setContextVariables(game, variation, mode);
    if (location && userLocation) {
        showWorldTourBuyIn(*location, *userLocation);
        return;
    }
    if (game == EGameId::CHAADAR) {
        SitNGoAndChaadarSelectionPopupHelper::showSelectionPopup(game);
        return;
    }
    showBuyInV1("", nullptr);
}

engine::RefPtr<BuyInSettingsPopup> MainMenuScrollTile::showBuyInV1(const std::string& csbPath, BuyInFn onOk) {
    SceneManager* scenes = SceneManager::getInst();
    const EGameId game = scenes->getCurrentGameId();
    const EGameVariation variation = scenes->getCurrentGameVariation();
    const EConnectionMode mode = scenes->getCurrentConnectionMode();
    const int64_t balance = UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN);
    const int64_t maximum = applyLimitForTrellanoGameMode(std::min(balance, AppConfig::Ins().max_buy_in_amount));
    auto popup = BuyInSettingsPopup::show(csbPath, game, variation, mode, balance, maximum, 0);
    if (popup)
        popup->setOKCallback([=, onOk = std::move(onOk)](BuyInSettingsPopup* answered) {
            // Two fingers open two of these, and closing the upper one forgets the table of both.
            if (answered->isOkChosen())
                scenes->setContextVariables(game, variation, mode);
            if (answered->isOkChosen() && onOk)
                onOk(answered);
            finishBuyIn(answered->isOkChosen(), answered->getSelectedAmount());
        });
    return popup;
}

void MainMenuScrollTile::startGame(int64_t chips, int64_t gems) {
    SceneManager::getInst()->setBuyInAmount(chips);
    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    wallet.initializeInGameCurrency(ECurrency::COIN, chips);
    wallet.initializeInGameCurrency(ECurrency::GEMS, gems);
    SceneManager::getInst()->changeScene(SceneEnum::IN_GAME);
}

int64_t MainMenuScrollTile::applyLimitForTrellanoGameMode(int64_t amount) {
    return BuyInSettingsPopup::applyLimitForTrellanoGameMode(amount);
}

void MainMenuScrollTile::onBuyInPokerDescreteClicked(DiscreteSelectionPopup* popup) {
    finishBuyIn(popup->isOkChosen(), popup->getSelectedAmount());
}

void MainMenuScrollTile::onBuyInSettingV2PopupOKClicked(BuyInSettingsPopupV2* popup) {
    finishBuyIn(popup->isOkChosen(), popup->getSelectedAmount());
}

void MainMenuScrollTile::showLowMoneyPopup(const InsufficientBalanceError& error) {
    if (error.type == EInsufficientBalanceErrorType::NONE)
        return;
    const bool needsChips = error.currency == ECurrency::COIN;
    zvui::GenericTwoButtonPopupV2::show({.title = needsChips ? "Not enough Chips!" : "Not enough Gems!",
                                         .text = needsChips ? "You are out of Chips. Visit the Shop to get some more!"
                                                            : "You are out of Gems. Visit the Shop to get some more!",
                                         .left = "YES",
                                         .right = "NO",
                                         .picture = needsChips ? "no_chips.png" : "no_gems.png"},
                                        [needsChips](engine::Widget* button) {
                                            if (button && button->tag() == zvui::PopupButton::LEFT)
                                                ShopMainPopup::showTab(needsChips
                                                                           ? ShopMainPopup::EShopMainPopupTab::CHIPS
                                                                           : ShopMainPopup::EShopMainPopupTab::GEMS);
                                        });
}

void MainMenuScrollTile::checkAndShowSagamapPopup() {
    WorldTourPopup::showPopupOrError();
}
