#include "Classes/table/CardLayer.h"

#include "Classes/cards/VADGameStateClass.h"
#include "Classes/platform/AdsHelper.h"
#include "Classes/rooms/Phases.h"
#include "Classes/server/ClientInfo.h"
#include "Classes/server/VADClientListClass.h"
#include "Classes/social/SocialUserInfoPopupV2.h"
#include "Classes/table/GameManager.h"
#include "Classes/table/InGameTableLayer.h"
#include "Classes/table/TableLedger.h"
#include "Classes/ui/ProfilePicSprite.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/wallet/AnalyticsDataHelper.h"
#include "app_core/wallet/ECurrency.h"
#include "engine/app/CatchUp.h"

namespace {

constexpr int32_t adCountingPhase = BlackJackPhase::dealing;

// When the player folds or goes all-in, the animation starts next to their picture, at its position on a table with
// seven seats.
constexpr int ownEffectSeats = 7;
constexpr engine::Vec2 allInOffset{100, -50};

} // namespace

CardLayer::CardLayer() = default;
CardLayer::~CardLayer() = default;

bool CardLayer::init() {
    if (!ZvLayer::init())
        return false;
    tableSeats = std::make_unique<TableSeats>(*this, *this);
    tableCards = std::make_unique<TableCards>(*this, *this);
    tableChips = std::make_unique<TableChips>(*this, *this, *tableSeats);
    tableResult = std::make_unique<TableResult>(*this, *tableSeats);
    tableMessages = std::make_unique<TableMessages>(*this, *this, *tableSeats);
    addBG();
    addPotHolder();
    updateCards();
    startUpdates();
    return true;
}

void CardLayer::onEnter() {
    if (gameManager) {
        userActionConnection = gameManager->onUserActionSent.connect(
            [this](VadBetActionClass::ActionType action) { onUserAction(action); });
        localBetConnection = gameManager->onLocalBetChanged.connect([this] {
            updateBetLabels();
            updatePlayersUI();
        });
        handStrengthConnection =
            gameManager->onHandStrengthRefreshed.connect([this] { showGoodCardsInHandAnimation(); });
    }
    currencyConnection = SignalManager::currencyBalanceChangedSignal.connect(
        [this](ECurrency currency, int64_t, int64_t, int oldLevel, int newLevel, ECurrencySource, int64_t) {
            if (currency == ECurrency::FAMEPOINTS && oldLevel >= 1 && newLevel > oldLevel)
                tableSeats->showFamePointLevelUpAnimation(oldLevel, newLevel);
        });
    BaseSceneManager::getInst()->purgeTextures();
    ZvLayer::onEnter();
    startUpdates();
}

void CardLayer::onExit() {
    ZvLayer::onExit();
    stopUpdates();
}

void CardLayer::addBG() {
    const auto background = InGameTableLayer::create();
    if (!background)
        return;
    addChild(background);
    tableBackgroundLayer = background;
}

void CardLayer::addPotHolder() {
    tableChips->addPotHolder();
}

void CardLayer::update(float dt) {
    if (gameManager && hasNewGameState)
        refresh();
    if (gameManager && !cardsAreTold && tableCards->doCardsLieOpen())
        tellWhatCardsShow();
    tableChips->update();
    if (gameManager && !gameManager->isWaitingForMore())
        ownTurnReminder.update(getProfilePicWithHandId(getOwnHandId()));
    ZvLayer::update(dt);
    hasNewGameState = false;
}

// Steps for each new state

void CardLayer::refresh() {
    const StatePtr state = currentState();
    if (tableBackgroundLayer)
        tableBackgroundLayer->updateTeenPattiLocationTableImage(true, state);
    AdsHelper::Ins().checkAndShowAds();
    // The result stays visible when the table is cleared, until new cards are dealt.
    if (state->scoreHands.empty() && state->getNumberOfNonFoldedHands() > 0)
        tableResult->remove();
    if (hasMissedStates)
        tableChips->landAll();
    // This comes before the seats are updated, since they still show how many chips the winners had.
    showWinnerAnimations();
    tableCards->showCardShuffleAnimation();
    updatePlayersUI();
    tableChips->updatePot();
    tableChips->checkAndSetPotVisible();
    updateCards();
    if (hasMissedStates)
        tableCards->moveAllCardsToFinalTransformInstantly();
    showChipsStackAnimationForBetting();
    highlightCards();
    updateBetLabels();
    announceOwnTurn();
    playSoundsBasedOnPreviousGameState();
    showGameStateRelatedToastMessages();
    updateMoneyInPreferences();
    checkAndAddFutureEventForIncompleteSitngoGameInbetweenGame();
    updateUserQuests();
    showDealerChatMessage();
    showAllPlayerHandScoreTextOnEveryAllIn();
    cardsAreTold = false;
    seenPhase = {state->phase, state->getNewestTurnStart()};
    hasMissedStates = false;
}

bool CardLayer::isPhaseNew() const {
    const StatePtr now = currentState();
    if (const StatePtr before = previousState())
        return before->phase != now->phase;
    // The last turn can only seem to be an earlier one if its player has left.
    return now->phase != seenPhase.phase || now->getNewestTurnStart() > seenPhase.lastTurnStart;
}

void CardLayer::tellWhatCardsShow() {
    cardsAreTold = true;
    highlightCards();
    showAllPlayerHandScoreTextOnEveryAllIn();
    gameManager->onCardsLieOpen();
    tableResult->showWaitingResult();
}

void CardLayer::updatePlayersUI() {
    const StatePtr state = currentState();
    if (!state)
        return;
    for (const auto& hand : state->hands) {
        if (hand->id < 1)
            continue;
        ProfilePicSprite* seat = updateProfilePicAndUserName(hand);
        seat->setMoneyInHand(hand->balance);
        tableChips->updateStack(*seat);
        seat->setScale(getProfilePicScaleForHand(hand));
        seat->fitTextsToTable();
        checkAndStartTimer(seat, hand);
    }
    tableSeats->removePlayersWhoLeft();
}

ProfilePicSprite* CardLayer::updateProfilePicAndUserName(const HandPtr& hand) {
    return tableSeats->updateProfilePicAndUserName(hand);
}

void CardLayer::updateCards() {
    tableCards->updateCards();
}

void CardLayer::updateBetLabels() {
    tableChips->updateBetLabels();
}

void CardLayer::updateMoneyInPreferences() {
    if (gameManager->ledger().takeNews().gained > 0)
        checkAndShowRateApp();
    if (getOwnHand() && currentState()->phase == adCountingPhase)
        GameUserPreferences::Inst().incrementIntegerForKey(GameUserPreferencesKeys::FULL_SCREEN_AD_SHOWN_TIME, 1);
}

bool CardLayer::tellEntry(ENumericSystem numbers) {
    const int64_t entry = gameManager ? gameManager->ledger().takeNews().entry : 0;
    if (entry <= 0)
        return false;
    // Players often look at another app until the tournament begins.
    gameManager->showToPlayer([entry, numbers] {
        BaseSceneManager::getInst()->showToastMessage(
            Utils::fillPlaceholders(translated("%s chips submitted to prize pool."),
                                    {Utils::getShortStringFromInt64(entry, 3, numbers)}),
            4, 0.5f, EToastStyle::TOP_STRIP);
    });
    return true;
}

void CardLayer::updateUserQuests() {
    SignalManager::onGameStateUpdate(gameManager->currentGameState, gameManager->previousGameState, getOwnHandId(),
                                     true);
}

void CardLayer::announceOwnTurn() {
    const auto own = getOwnTurn();
    if (!own)
        announcedTurn.reset();
    if (!own || !own->isOpen || engine::CatchUp::isRunning() ||
        std::exchange(announcedTurn, own->number) == own->number)
        return;
    GameSoundManager::getInstance().playEffect(own->sound);
    GameSoundManager::getInstance().vibrateDevice(own->vibrationSeconds);
}

std::optional<CardLayer::OwnTurn> CardLayer::getOwnTurnIn(int32_t phase) const {
    const HandPtr own = getOwnHand();
    if (!own || currentState()->phase != phase || currentState()->turnHandId != own->id)
        return std::nullopt;
    return OwnTurn{own->turnStartTime};
}

// The player's own actions

void CardLayer::onUserAction(VadBetActionClass::ActionType action) {
    using ActionType = VadBetActionClass::ActionType;
    // Actions that don't end the player's turn.
    constexpr ActionType ignored[] = {ActionType::NONE, ActionType::HIT, ActionType::CHANGE_BET_AMOUNT,
                                      ActionType::SEE};
    if (std::ranges::find(ignored, action) != std::end(ignored))
        return;
    if (ProfilePicSprite* seat = getProfilePicWithHandId(getOwnHandId()))
        seat->stopTimer();
    const engine::Vec2 own = getFoldAnimationPositionForTableIndex(ownEffectSeats, 0);
    if (action == ActionType::ALLIN)
        doShowAllInAnimation(own + allInOffset);
    else if (action == ActionType::FOLD)
        showFoldAnimation(own);
}

void CardLayer::click(engine::Widget* sender, engine::ETouchPhase phase) {
    if (phase != engine::ETouchPhase::ENDED || !currentState())
        return;
    if (const auto* seat = dynamic_cast<ProfilePicSprite*>(sender->parent()))
        if (const auto client = gameManager->getClientList()->getClient(seat->handId))
            SocialUserInfoPopupV2::show(EUserProfilePopupType::AT_THE_TABLE, client->userId, nullptr, client);
    ZvLayer::click(sender, phase);
}

// Functions of the table's parts

void CardLayer::onChatMessageFromServer(const std::string& text, int64_t senderId) {
    tableMessages->onChatMessageFromServer(text, senderId);
}

void CardLayer::onChatEmojiFromServer(int64_t emojiId, int64_t senderId, int64_t) {
    tableMessages->onChatEmojiFromServer(emojiId, senderId);
}

void CardLayer::onGameLikeMessageFromServer(int64_t senderId, const std::vector<int64_t>& receiverIds) {
    tableMessages->onGameLikeMessageFromServer(senderId, receiverIds);
}

void CardLayer::onInGameGiftFromServer(const std::shared_ptr<InGameGift>& gift, int64_t senderId, int64_t receiverId) {
    tableMessages->onInGameGiftFromServer(gift, senderId, receiverId);
}

ZvLabelWithBackground* CardLayer::getBetLabelFromMap(int64_t handId, int index) const {
    return tableChips->getBetLabelFromMap(handId, index);
}

void CardLayer::highlightOnceCardsWithIDs(const std::vector<int16_t>& cardIds, const std::vector<int16_t>& dimmedIds,
                                          float fadeTime, int times, float delay) {
    tableCards->highlightOnceCardsWithIDs(cardIds, dimmedIds, fadeTime, times, delay);
}

void CardLayer::highlightConstantCardsWithIDs(const std::vector<int16_t>& cardIds) {
    tableCards->highlightConstantCardsWithIDs(cardIds);
}

void CardLayer::showMoneyMoveAnimation(int64_t amount, engine::Vec2 from, engine::Vec2 to, float delay,
                                       engine::Color color, float hold, const ChipFlightPtr& chips) {
    tableChips->showMoneyMoveAnimation(amount, from, to, delay, color, hold, chips);
}

void CardLayer::showMoneyMoveAnimationV2(int64_t amount, const std::vector<HandPtr>& winners, int index,
                                         ProfilePicSprite* winnerSeat, const ChipFlightPtr& chips) {
    tableResult->keepForResult(tableChips->showMoneyMoveAnimationV2(amount, winners, index, winnerSeat, chips));
}

void CardLayer::showWinnerAnimationOnProfile(ProfilePicSprite* seat, float scale) {
    tableResult->showWinnerAnimationOnProfile(seat, scale);
}
