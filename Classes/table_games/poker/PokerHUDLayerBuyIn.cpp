#include "Classes/table_games/poker/PokerHUDLayer.h"

#include "Classes/lobby/BuyInSettingsPopup.h"
#include "Classes/lobby/MainMenuScrollTile.h"
#include "Classes/rooms/PokerGameState.h"
#include "Classes/shell/SceneManager.h"
#include "Classes/store/ShopMainPopup.h"
#include "Classes/table/GameManager.h"
#include "Classes/table/InGameSettingsPopup.h"
#include "app_core/AppConfig.h"
#include "app_core/AppSettings.h"
#include "app_core/GenericPrize.h"
#include "app_core/UserCurrencyManager.h"
#include "engine/widgets/Button.h"
#include "zvui/GenericTwoButtonPopupV2.h"

// New chips for a player who has lost his. Each bankruptcy leads to one buy-in at most: the room repeats its notice
// whenever somebody goes broke, and what it refuses would be taken from the wallet again.

namespace {

constexpr uint8_t noticeDimmer = 220;

bool isOpen(const Popup* popup) {
    return popup && popup->isRunning() && !const_cast<Popup*>(popup)->markedToClose();
}

int64_t getChipsOutside() {
    return UserCurrencyManager::getInstance().getOutsideGameCurrency(ECurrency::COIN);
}

} // namespace

void PokerHUDLayer::onBankruptcyNotice() {
    if (!waitsForSeat)
        buyInDue = true;
}

// Runs each frame: the notice overtakes the states that still wait to be shown, and a lost connection may come back.
void PokerHUDLayer::answerBankruptcy() {
    if (waitsForSeat && look().own)
        waitsForSeat = false;
    if (canAnswerBankruptcy() && !checkAndDoAutoBuyIn())
        checkAndShowBuyIn();
}

bool PokerHUDLayer::canAnswerBankruptcy() const {
    const View now = look();
    return buyInDue && now.state && !now.own && now.state->gameId != EGameId::SITNGO && gameManager->canSend() &&
           !isOpen(buyInPopup) && !isOpen(shopPopup) && !isOpen(adaptivePurchasePopup);
}

int64_t PokerHUDLayer::getLeastBuyIn() const {
    const int64_t left = UserCurrencyManager::getInstance().getInGameCurrency(ECurrency::COIN);
    return std::max<int64_t>(0, look().state->smallBlindOrBoot + 1 - left);
}

bool PokerHUDLayer::checkAndDoAutoBuyIn() {
    if (!AppSettings::getInstance().isAutoBuyInOn() || !canAnswerBankruptcy())
        return false;
    const int64_t chips = getChipsOutside();
    if (chips <= AppConfig::Ins().minCoinBalanceToPlay)
        return false;
    const int64_t most = MainMenuScrollTile::applyLimitForTrellanoGameMode(std::min(chips, look().state->maxBuyIn));
    const int64_t amount = std::min(SceneManager::getInst()->getBuyInAmount(), most);
    const int64_t least = getLeastBuyIn();
    return amount >= 1 && chips >= least && buyIn(std::max(amount, least));
}

void PokerHUDLayer::checkAndShowBuyIn() {
    if (!canAnswerBankruptcy())
        return;
    const StatePtr state = look().state;
    const int64_t chips = getChipsOutside();
    const int64_t least = getLeastBuyIn();
    const int64_t threshold = AppConfig::Ins().minCoinBalanceToPlay;
    if (chips <= threshold || chips < std::max(state->minBuyIn, least))
        return offerPurchase(chips, std::max({state->minBuyIn, threshold, least}));

    SceneManager& scenes = *SceneManager::getInst();
    buyInPopup = BuyInSettingsPopup::show(
        "", scenes.getCurrentGameId(), scenes.getCurrentGameVariation(), scenes.getCurrentConnectionMode(), chips,
        MainMenuScrollTile::applyLimitForTrellanoGameMode(std::min(chips, state->maxBuyIn)), 0);
    if (!buyInPopup)
        return sendToLobby();
    // The back key would leave the player at the table without chips.
    buyInPopup->closeOnBack = false;
    buyInPopup->setOKCallback([this](BuyInSettingsPopup* popup) { onBuyInSettingPopupOKClicked(popup); });
}

void PokerHUDLayer::offerPurchase(int64_t chips, int64_t needed) {
    const auto lack = std::make_shared<GenericPrize>(GenericPrize::EType::CURRENCY,
                                                     static_cast<int32_t>(ECurrency::COIN), needed - chips);
    if (!showAdapativePurchasePopup(lack) && !showPurchasePopup())
        sendToLobby();
}

// There is no way to new chips here.
void PokerHUDLayer::sendToLobby() {
    buyInDue = false;
    BaseHUDLayer::onBankruptcyNotice();
}

void PokerHUDLayer::onBuyInSettingPopupOKClicked(BuyInSettingsPopup* popup) {
    if (!popup->isOkChosen())
        return InGameSettingsPopup::leaveTable();
    // Without a connection the question comes again.
    if (!buyIn(std::max(popup->getSelectedAmount(), getLeastBuyIn())))
        return;
    const auto notice = zvui::GenericTwoButtonPopupV2::show(
        {.title = "Next Round!", .text = "Please wait for the next round..", .left = "OK"});
    if (notice)
        notice->setBGLayerOpacity(noticeDimmer);
}

bool PokerHUDLayer::buyIn(int64_t amount) {
    if (!buyInDue || !gameManager->sendBuyInMessage(amount))
        return false;
    buyInDue = false;
    waitsForSeat = true;
    return true;
}
