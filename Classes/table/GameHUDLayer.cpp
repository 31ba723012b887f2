/*
 * Gets a player without chips back into the game, guards the buttons against taps meant for an
 * earlier turn, and offers phrases, likes and the result at the end of a tournament. A bankruptcy
 * notice only sets buyInDue. Each update then checks whether it can be answered and tries an
 * automatic buy-in, the buy-in popup, a purchase and finally the lobby, in that order. boughtIn
 * and recordAtBuyIn remember a buy-in that has been sent until the player has a hand again, so it
 * can be reversed if it gets lost.
 */
#include "Classes/table/GameHUDLayer.h"

#include "Classes/buy_in/BuyInSettingsPopup.h"
#include "Classes/cards/VADGameStateClass.h"
#include "Classes/ring_feature/SitNGoAndChaadarGameOverPopup.h"
#include "Classes/server/ClientInfo.h"
#include "Classes/server/VADClientListClass.h"
#include "Classes/store/ShopMainPopup.h"
#include "Classes/table/GameManager.h"
#include "Classes/table/InGameSettingsPopup.h"
#include "Classes/table/TableLedger.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/AppSettings.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/ActivityIndicator.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/DoubleTap.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/wallet/ECurrency.h"
#include "app_core/wallet/GenericPrize.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/core/Core.h"
#include "engine/input/TouchDispatcher.h"
#include "engine/widgets/Button.h"
#include "zvui/GenericTwoButtonPopupV2.h"

namespace {

// The displayed search time is random: at least `shortestSearch` seconds, and less than `searchSpread` seconds more.
constexpr uint32_t shortestSearch = 15;
constexpr uint32_t searchSpread = 10;

constexpr uint8_t noticeDimmer = 220;
constexpr float buyInSeconds = 4;
constexpr size_t longestPhrase = 21;

class NextRoundNotice : public zvui::GenericTwoButtonPopupV2 {
public:
    // The notice asks the player to wait for the next round, so it's outdated once it's their turn.
    bool closesOnOwnTurn() const override { return true; }
};

// A popup that is about to close counts as closed even while it's still running. The cast is
// needed because markedToClose() isn't const.
bool isOpen(const Popup* popup) {
    return popup && popup->isRunning() && !const_cast<Popup*>(popup)->markedToClose();
}

} // namespace

GameHUDLayer::GameHUDLayer() = default;
GameHUDLayer::~GameHUDLayer() = default;

void GameHUDLayer::onEnter() {
    // The first state from the room hides the indicator.
    ActivityIndicator::show(
        Utils::fillPlaceholders(translated("Finding other players. Expected time %s seconds"),
                                {std::to_string(engine::random31() % searchSpread + shortestSearch)}),
        signDelay);
    initSignalConnections();
    BaseHUDLayer::onEnter();
}

void GameHUDLayer::update(float dt) {
    answerBankruptcy();
    BaseHUDLayer::update(dt);
}

// Gathers the state and the player's own hand in one step. No hand despite a state means that the
// player isn't taking part, which is what the bankruptcy checks look for.
GameHUDLayer::View GameHUDLayer::look() const {
    View view;
    view.state = gameManager ? gameManager->currentGameState : nullptr;
    if (view.state)
        view.own = view.state->getHandById(gameManager->getClientInfo()->sid);
    return view;
}

// New chips

int64_t GameHUDLayer::getChipsOutside() {
    return UserCurrencyManager::getInstance().getOutsideGameCurrency(ECurrency::COIN);
}

// The lost buy-in has to be taken back first, since this may set boughtIn to 0 and so make a new
// one due. If a buy-in is still on its way, the notice is ignored, so the player doesn't pay
// twice.
void GameHUDLayer::onBankruptcyNotice() {
    takeBackLostBuyIn();
    if (boughtIn == 0)
        buyInDue = true;
}

// Reverses a buy-in that was lost with the connection. After a reconnect, the server sends a new record of the player.
// If it contains too few chips for a seat, the buy-in never arrived.
void GameHUDLayer::takeBackLostBuyIn() {
    const auto record = gameManager->getClientInfo();
    // The same record as at the time of the buy-in means that the server hasn't sent a new one
    // yet, so nothing can be concluded. More money than the limit means that the chips have
    // arrived.
    if (boughtIn == 0 || record == recordAtBuyIn || record->money > getBrokeLimit())
        return;
    gameManager->ledger().onBuyIn(-boughtIn);
    boughtIn = 0;
}

// If the player has run out of chips, buys in again or asks them for the amount. Runs in every frame, since this may
// have to wait: until the table has shown all earlier states, or until a lost connection is restored.
void GameHUDLayer::answerBankruptcy() {
    // A hand of their own shows that the player is back in the game, so the buy-in can't have been
    // lost and mustn't be reversed later.
    if (boughtIn > 0 && look().own)
        boughtIn = 0;
    if (canAnswerBankruptcy() && !checkAndDoAutoBuyIn())
        checkAndShowBuyIn();
}

// While one of the popups is open, the answer is left to the player. When it closes without a
// buy-in, this becomes true again and the next update continues.
bool GameHUDLayer::canAnswerBankruptcy() const {
    const View now = look();
    return buyInDue && now.state && !now.own && now.state->gameId != EGameId::SITNGO && gameManager->canSend() &&
           !isOpen(buyInPopup) && !isOpen(shopPopup) && !isOpen(adaptivePurchasePopup);
}

// A player with exactly this amount is still broke. This needs a game state, which
// canAnswerBankruptcy() makes sure of before a buy-in is offered.
int64_t GameHUDLayer::getBrokeLimit() const {
    return look().state->smallBlindOrBoot;
}

int64_t GameHUDLayer::getLeastBuyIn() const {
    const int64_t left = UserCurrencyManager::getInstance().getInGameCurrency(ECurrency::COIN);
    // The buy-in has to lift the player above the limit. With a limit of 50 and 20 chips left,
    // it's at least 31, which makes 51. With 80 left, the result would be negative, so it's 0.
    return std::max<int64_t>(0, getBrokeLimit() + 1 - left);
}

bool GameHUDLayer::checkAndDoAutoBuyIn() {
    if (!AppSettings::getInstance().isAutoBuyInOn() || !canAnswerBankruptcy())
        return false;
    const int64_t chips = getChipsOutside();
    if (chips <= AppConfig::Ins().minCoinBalanceToPlay)
        return false;
    const int64_t most = BuyInSettingsPopup::applyLimitForTrellanoGameMode(std::min(chips, look().state->maxBuyIn));
    // Takes the usual amount, but no more than the player has or the table allows, and then raises
    // it to the least that helps. With 2000 as usual, at most 5000 and at least 31, it's 2000.
    // With a usual amount of 10, it's 31. If the message can't be sent, the result is false and
    // the caller goes on to the popup.
    const int64_t amount = std::min(BaseSceneManager::getInst()->getBuyInAmount(), most);
    const int64_t least = getLeastBuyIn();
    return amount >= 1 && chips >= least && buyInByItself(std::max(amount, least));
}

void GameHUDLayer::checkAndShowBuyIn() {
    if (!canAnswerBankruptcy())
        return;
    // The popups below ask for a price or lead to the lobby.
    ignoreTapsForAMoment();
    const StatePtr state = look().state;
    const int64_t chips = getChipsOutside();
    const int64_t least = getLeastBuyIn();
    const int64_t threshold = AppConfig::Ins().minCoinBalanceToPlay;
    // The popup would be pointless if the player couldn't pay even the smallest amount. With 300
    // chips, a minimum of 500 and a threshold of 100, 500 are needed, so a purchase of the missing
    // 200 is offered.
    if (chips <= threshold || chips < std::max(state->minBuyIn, least))
        return offerPurchase(chips, std::max({state->minBuyIn, threshold, least}));

    BaseSceneManager& scenes = *BaseSceneManager::getInst();
    buyInPopup = BuyInSettingsPopup::show(
        "", scenes.getCurrentGameId(), scenes.getCurrentGameVariation(), scenes.getCurrentConnectionMode(), chips,
        BuyInSettingsPopup::applyLimitForTrellanoGameMode(std::min(chips, state->maxBuyIn)), 0);
    // Without the popup, the player would have no way to get chips.
    if (!buyInPopup)
        return sendToLobby();
    // Don't let the back key close the popup. The player would stay at the table without chips.
    buyInPopup->closeOnBack = false;
    buyInPopup->setOKCallback([this](BuyInSettingsPopup* popup) { onBuyInSettingPopupOKClicked(popup); });
}

void GameHUDLayer::offerPurchase(int64_t chips, int64_t needed) {
    const auto lack = std::make_shared<GenericPrize>(GenericPrize::EType::CURRENCY,
                                                     static_cast<int32_t>(ECurrency::COIN), needed - chips);
    // The second offer is tried only if the first can't be shown, and the lobby only if both fail.
    // buyInDue stays set while an offer is open, so the purchased chips lead to a buy-in
    // afterwards.
    if (!showAdapativePurchasePopup(lack) && !showPurchasePopup())
        sendToLobby();
}

void GameHUDLayer::sendToLobby() {
    // Cleared first, so the next update doesn't start over. The base class's version is called by
    // name, since the override here would only make a buy-in due again.
    buyInDue = false;
    BaseHUDLayer::onBankruptcyNotice();
}

// Any answer but OK means leaving the table. A selected amount that is too small is raised: 20
// becomes 31 if 31 are needed.
void GameHUDLayer::onBuyInSettingPopupOKClicked(BuyInSettingsPopup* popup) {
    if (!popup->isOkChosen())
        return InGameSettingsPopup::leaveTable();
    // If there is no connection, the popup opens again later.
    if (buyIn(std::max(popup->getSelectedAmount(), getLeastBuyIn())))
        tellNextRound();
}

void GameHUDLayer::tellNextRound() {
    const auto notice = engine::make<NextRoundNotice>();
    if (!notice->initWithText("Please wait for the next round..", "Next Round!", "OK", ""))
        return;
    notice->setPopupMode(zvui::GenericTwoButtonPopupV2::MODE::MODE_CENTER_BUTTON);
    notice->setCenterButtonText("OK");
    notice->setBGLayerOpacity(noticeDimmer);
    PopupManager::getInstance()->addPopup(notice);
}

bool GameHUDLayer::buyIn(int64_t amount) {
    // buyInDue makes sure that each notice leads to no more than one buy-in. If sending fails, it
    // stays set, so a later update tries again.
    if (!buyInDue || !gameManager->sendBuyInMessage(amount))
        return false;
    buyInDue = false;
    boughtIn = amount;
    // Must be the record from the time of sending, since takeBackLostBuyIn() recognizes a new one
    // by comparing with it.
    recordAtBuyIn = gameManager->getClientInfo();
    onBoughtIn();
    return true;
}

bool GameHUDLayer::buyInByItself(int64_t amount) {
    if (!buyIn(amount))
        return false;
    BaseSceneManager::getInst()->showToastMessage(
        Utils::fillPlaceholders(translated("%s chips taken to the table"), {shortAmount(amount)}), buyInSeconds, 0,
        EToastStyle::TOP_STRIP);
    return true;
}

// The player's turn

void GameHUDLayer::noteOwnTurn(std::optional<int64_t> start, std::initializer_list<engine::Button*> buttons) {
    const int64_t now = engine::clock().awakeMicros();
    // While the player's turn is shown, each call moves this time forward, including the call that
    // ends the turn. So it tells when the last turn was still visible.
    if (std::exchange(isOwnTurnShown, start.has_value()))
        ownTurnSeenMicros = now;
    // Goes on only if a different turn begins shortly after the last one was visible. The player
    // may then still be aiming at the old buttons. After a longer gap, they have had to look again
    // anyway. The new start is stored even if the gap is too long.
    if (!start || std::exchange(ownTurnStart, *start) == *start || now - ownTurnSeenMicros >= engine::noticeMicros)
        return;
    // A finger that is already down would otherwise confirm a price that has just changed.
    newPricesMicros = now;
    for (engine::Button* button : buttons)
        if (button)
            button->cancelTouch();
}

bool GameHUDLayer::arePricesTooNew() const {
    // newPricesMicros is empty until turns have followed each other closely for the first time, so
    // it's tested before it's read.
    return hasGameJustClosedPopup() ||
           (newPricesMicros && engine::clock().awakeMicros() - *newPricesMicros < engine::noticeMicros);
}

// After a round

bool GameHUDLayer::canOfferPhrases() const {
    // The first button stands for the whole row: while it's moving, the phrases mustn't change.
    return !chatShortcutButtons.empty() && chatShortcutButtons.front()->runningActions() == 0;
}

void GameHUDLayer::offerPhrases(const Phrases& phrases) {
    // The full phrases are kept, since the buttons only show a translated and shortened form. If
    // there are fewer buttons than phrases, the rest have no button.
    shortcutPhrases.assign(phrases.begin(), phrases.end());
    for (size_t i = 0; i < std::min(chatShortcutButtons.size(), phrases.size()); ++i)
        chatShortcutButtons[i]->setTitle(Utils::truncateStringToMaxLength(translated(phrases[i]), longestPhrase, true));
    slideInChats();
}

void GameHUDLayer::offerLikes(const std::vector<HandPtr>& winners) {
    std::vector<std::shared_ptr<ClientInfo>> targets;
    const auto clients = gameManager->getClientList();
    for (const HandPtr& hand : winners) {
        // If the player is among the winners, no likes are offered. The targets are collected in a
        // local list, so leaving here doesn't change an earlier offer.
        if (hand->id == gameManager->getClientInfo()->sid)
            return;
        // Winners who have left or have no account can't be liked, so they're skipped.
        if (const auto client = clients->getClient(hand->id); client && client->userId > 0)
            targets.push_back(client);
    }
    if (targets.empty())
        return;
    likeTargets = std::move(targets);
    slideInLikeButton();
}

// The end of a tournament

void GameHUDLayer::onRoomRankingMsgFromServer(int rank, int64_t prize, int) {
    // The flag is set with the first ranking, so a repeated message can't open a second popup.
    if (std::exchange(roomRankingShown, true))
        return;
    BaseSceneManager& scenes = *BaseSceneManager::getInst();
    // If the popup can't be shown, the player leaves the table at once, as the tournament is over
    // for them.
    if (!SitNGoAndChaadarGameOverPopup::show(gameManager->gameId, scenes.getBuyInAmount(), rank, prize,
                                             getGemsForPlace(rank)))
        return InGameSettingsPopup::leaveTable();
    // The popup offers another tournament.
    ignoreTapsForAMoment();
}
