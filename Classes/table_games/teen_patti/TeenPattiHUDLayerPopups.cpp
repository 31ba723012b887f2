#include "Classes/buy_in/BuyInSettingsPopup.h"
#include "Classes/cards/TeenPattiGameState.h"
#include "Classes/cards/TeenPattiHand.h"
#include "Classes/server/VADClientListClass.h"
#include "Classes/store/InsufficientFundToJoinPopup.h"
#include "Classes/store/ShopMainPopup.h"
#include "Classes/table/GameManager.h"
#include "Classes/table/InGameSettingsPopup.h"
#include "Classes/table/TeenPattiInfoPopup.h"
#include "Classes/table/TeenPattiInfoPopup2.h"
#include "Classes/table_games/teen_patti/TeenPattiHUDLayer.h"
#include "Classes/world_tour/SagaMapLocationInfo.h"
#include "Classes/world_tour/SagaMapManager.h"
#include "app_core/account/UserNameUtil.h"
#include "app_core/content/TableLocationManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/DoubleTap.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvAnimationUtils.h"
#include "app_core/wallet/ECurrency.h"
#include "app_core/wallet/GenericPrize.h"
#include "engine/widgets/Button.h"
#include "zvui/GenericTwoButtonPopupV2.h"

// The popups at a Teen Patti table, and the ways to get new chips.

namespace {

constexpr int leftButton = 1;
constexpr uint8_t dimmer = 220;
// The popup that asks whether the player accepts a side show is above their cards and hardly dims them, since players
// look at their cards before they answer.
constexpr uint8_t questionDimmer = 90;
constexpr float questionY = 392;

// The player is warned if they have fewer chips than this.
constexpr int64_t fewChips = 5'000;
// The player is also warned if they have less than this fraction of the smallest buy-in.
constexpr float fewOfBuyIn = 0.7f;
constexpr engine::Vec2 arrowPlace{1.08f, 1};
constexpr engine::Size arrowSize{30, 30};

constexpr int64_t offeredChips = 100'000;

engine::RefPtr<zvui::GenericTwoButtonPopupV2> ask(const zvui::PopupTexts& texts,
                                                  const std::function<void(engine::Widget*)>& onButton) {
    const auto popup = zvui::GenericTwoButtonPopupV2::show(texts, onButton);
    if (popup)
        popup->setBGLayerOpacity(dimmer);
    return popup;
}

void closeAndForget(engine::RefPtr<zvui::GenericTwoButtonPopupV2>& popup) {
    if (popup && popup->isRunning() && !popup->markedToClose())
        popup->slideOut();
    popup = nullptr;
}

bool isAnyPopupOpen() {
    const PopupManager* popups = PopupManager::getInstance();
    return popups && popups->getNumOfActivePopups() > 0;
}

} // namespace

// Side shows

void TeenPattiHUDLayer::checkAndShowSideShowPopup() {
    const Table now = lookAtTable();
    const bool isAsked =
        now.own && now.state->phase == TeenPattiPhase::sideShowAsked && now.state->sideShowHandId == now.own->id;
    // The question has been answered: by the player, or by the room if they took too long. The next question gets a new
    // popup.
    if (!isAsked) {
        closeAndForget(sideShowQuestion);
        return;
    }
    // Ask again after a reconnect: the room may not have received the answer, and players who don't answer accept the
    // side show.
    const auto record = gameManager->getClientInfo();
    if (sideShowQuestion && recordAtQuestion == record)
        return;
    closeAndForget(sideShowQuestion);
    recordAtQuestion = record;
    const std::string asker =
        UserNameUtil::shorten(gameManager->getClientList()->getNameForClientId(now.state->turnHandId), true);
    sideShowQuestion = ask(
        {.title = "Side Show Requested",
         .text = asker + translated(" requested for Side-Show") + ".\n" + translated("Do you accept the Side Show?"),
         .left = "Accept",
         .right = "Decline"},
        [this](engine::Widget* button) { sideShowPopupCallback(button); });
    if (!sideShowQuestion)
        return;
    ignoreTapsForAMoment();
    // The back key declines, too.
    sideShowQuestion->addTouchEventListener([this](engine::Widget* sender, engine::ETouchPhase) {
        if (!sender)
            sideShowPopupCallback(nullptr);
    });
    sideShowQuestion->setBGLayerOpacity(questionDimmer);
    sideShowQuestion->getBgNode()->setPositionY(questionY);
    sideShowQuestion->setInAndOutPositions();
}

void TeenPattiHUDLayer::sideShowPopupCallback(engine::Widget* button) {
    gameManager->SendBetActionToServer(0, button && button->tag() == leftButton ? ActionType::SIDE_SHOW_ACCEPT
                                                                                : ActionType::SIDE_SHOW_DECLINE);
}

// Few chips

void TeenPattiHUDLayer::checkAndShowLowMoneyWarning() {
    const Table now = lookAtTable();
    if (!now.state || !lowMoneySign || !chipBuyButton)
        return;
    const bool isLow = now.own && (now.own->balance < fewChips || fewOfBuyIn * static_cast<float>(now.state->minBuyIn) >
                                                                      static_cast<float>(now.own->balance));
    lowMoneySign->setVisible(isLow);
    chipBuyButton->setVisible(isLow);
    if (now.isOwnTurn())
        closeAndForget(lowMoneyPopup);
    // Wait until the player has packed (folded), since they have no time to read before.
    if (isLow && now.own->hasFolded() && !isAnyPopupOpen() && !std::exchange(isLowMoneyPopupShown, true))
        showLowMoneyPopup();
    if (isLow && !std::exchange(isLowMoneyArrowAdded, true))
        ZvAnimationUtils::addArrowPointerToNode(chipBuyButton, arrowPlace, arrowSize);
}

void TeenPattiHUDLayer::showLowMoneyPopup() {
    lowMoneyPopup = ask({.title = "Low on Chips",
                         .text = "You are low on chips. \n Would you like to buy some?",
                         .left = "Buy",
                         .right = "Cancel"},
                        [this](engine::Widget* button) {
                            if (button && button->tag() == leftButton)
                                showPurchasePopup();
                        });
}

// Information about the table

void TeenPattiHUDLayer::checkAndShowGameVariationInfoPopup() {
    const Table now = lookAtTable();
    if (!now.state || isOwnTurn() || isAnyPopupOpen() || std::exchange(isVariationInfoShown, true))
        return;
    showInfoPopup2(true, now.state->gameVariation == EGameVariation::TPT_4xBLIND);
}

void TeenPattiHUDLayer::showInfoPopup2(bool firstAnimation, bool withSound) {
    const auto state = lookAtTable().state;
    if (!state)
        return;
    const std::string layout = EGameVariation_isValid(static_cast<int>(state->gameVariation))
                                   ? "GameVariationInfo_" + EGameVariation_toString(state->gameVariation)
                                   : "TeenPattiInfoPopup_table_2";
    const auto popup = TeenPattiInfoPopup2::show("csd_resources/" + layout + ".csb", firstAnimation,
                                                 withSound ? "sounds/sword-clash-03.mp3" : "");
    if (!popup)
        return;
    const int wins = GameUserPreferences::Inst().getIntegerForKey(GameUserPreferencesKeys::NUM_TIMES_TEENPATTI_WIN, 0);
    popup->staysUntilTimeIsShort = firstAnimation && wins == 0;
    popup->setLocationName(
        translated(TableLocationManager::getInstance().getTableSpecForBuyIn(state->minBuyIn + 1).locationName));
    popup->setBlindLimit(state->blindLimit);
    popup->setPotLimit(state->potLimit);
    popup->setBootAmount(state->smallBlindOrBoot);
    popup->setChaalLimit(state->chaalLimit * state->getSeenFactor());
    popup->setMinBuyIn(std::max(AppConfig::Ins().minCoinBalanceToPlay, state->minBuyIn));
    const SagaMapManager& worldTour = SagaMapManager::getInstance();
    const auto location =
        worldTour.currentLocationId >= 0 ? worldTour.getLocation(worldTour.currentLocationId) : nullptr;
    if (location && !location->displayNameCaps.empty()) {
        popup->setLocationName(location->getVisibleNameCaps());
        popup->setMinBuyInVisible(false);
    }
}

void TeenPattiHUDLayer::showLimits() {
    const auto state = lookAtTable().state;
    const auto popup = state ? TeenPattiInfoPopup::show() : nullptr;
    if (!popup)
        return;
    popup->setBlindLimit(state->blindLimit);
    popup->setPotLimit(state->potLimit);
    popup->setBootAmount(state->smallBlindOrBoot);
    popup->setChaalLimit(state->chaalLimit * state->getSeenFactor());
    if (state->gameVariation == EGameVariation::TPT_MUFLIS)
        popup->turnRanksAround();
}

// Buying chips while the player still has some

void TeenPattiHUDLayer::onChipBuyClick() {
    const auto state = lookAtTable().state;
    const int64_t chips = getChipsOutside();
    if (chips <= 0 || chips < state->minBuyIn) {
        const int64_t needed = std::max(state->minBuyIn, AppConfig::Ins().minCoinBalanceToPlay);
        const auto lack = std::make_shared<GenericPrize>(GenericPrize::EType::CURRENCY,
                                                         static_cast<int32_t>(ECurrency::COIN), needed - chips);
        if (!showAdapativePurchasePopup(lack))
            showPurchasePopup();
        return;
    }
    BaseSceneManager& scenes = *BaseSceneManager::getInst();
    const auto popup =
        BuyInSettingsPopup::show("", scenes.getCurrentGameId(), scenes.getCurrentGameVariation(),
                                 scenes.getCurrentConnectionMode(), chips, std::min(chips, state->maxBuyIn), 0);
    if (popup)
        popup->setOKCallback([this](BuyInSettingsPopup* chosen) {
            if (chosen->isOkChosen())
                buyChipsInBetween(chosen->getSelectedAmount());
            else if (!look().own)
                InGameSettingsPopup::leaveTable();
        });
}

void TeenPattiHUDLayer::buyChipsInBetween(int64_t chosen) {
    const Table now = lookAtTable();
    const int64_t amount = std::min(chosen, getChipsOutside());
    // While choosing the amount, the player may have lost their last chips. Then the room waits for a buy-in.
    if (!now.own && buyIn(std::max(amount, getLeastBuyIn())))
        return tellNextRound();
    // Players who are still in the round get the chips immediately. Tell the others to wait for the next one.
    if (amount > 0 && gameManager->sendBuyInMessage(amount) && (!now.own || now.own->hasFolded()))
        tellNextRound();
}

// Buying in again after losing all chips

void TeenPattiHUDLayer::checkAndShowBuyIn() {
    if (!canAnswerBankruptcy() || hasGivenUp)
        return;
    const int64_t chips = getChipsOutside();
    if (chips >= std::max<int64_t>(1, getLeastBuyIn())) {
        areChipsOffered = false;
        buyInByItself(chips);
        return;
    }
    // Wait until the player has closed the offer and the shop. If they buy chips there, these are brought to the table
    // automatically. Otherwise they leave the table.
    if (isAnyPopupOpen())
        return;
    const auto offer =
        std::exchange(areChipsOffered, true) ? nullptr : InsufficientFundToJoinPopup::show(0, offeredChips);
    if (offer) {
        offer->setDescription(translated("Would you like to buy some chips?"));
        ignoreTapsForAMoment();
        return;
    }
    hasGivenUp = true;
    InGameSettingsPopup::leaveTable();
}
