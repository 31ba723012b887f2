#include "Classes/table_games/teen_patti/TeenPattiHUDLayer.h"

#include "Classes/cards/TeenPattiGameState.h"
#include "Classes/cards/TeenPattiHand.h"
#include "Classes/table/AppSpecificSignalManager.h"
#include "Classes/table/GameManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/EConnectionMode.h"
#include "app_core/text/ENumericSystem.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/ActivityIndicator.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/ZvAnimationUtils.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/drawing/Label.h"
#include "engine/widgets/Button.h"
#include "zvui/GenericTwoButtonPopupV2.h"

namespace {

constexpr const char* hudFile = "csd_resources/teenpatti_hud.csb";
constexpr int hudZ = 2;

constexpr int chatCount = 4;
constexpr int chatY = 30;
// The chat buttons are in two columns, since another player sits above them.
constexpr int chatColumns = 2;
// Scale and position of the like button, which is below the player's cards.
constexpr float likeScale = 0.82f;
constexpr float likeY = 24;

constexpr engine::Size titleInset{24, 8};
constexpr float titleSize = 25;
constexpr engine::Color disabledTitle{48, 42, 66, 255};

constexpr GameHUDLayer::Phrases packedPhrases{"Glad I did pack!", "Nice Hand!", "Well Played!", "Lucky!"};
constexpr GameHUDLayer::Phrases othersPackedPhrases{"I was Bluffing!", "Good pack!", "Haha..", "Yes!"};
constexpr GameHUDLayer::Phrases wonPhrases{"I got lucky!", "Haha..", "Yes!", "Thats how you play!"};
constexpr GameHUDLayer::Phrases lostPhrases{"Nice Hand!", "Well Played!", "You got lucky!", "Should've packed?"};

void setUsable(engine::Widget* button, bool usable) {
    if (!button)
        return;
    button->setEnabled(usable);
    button->setBright(usable);
}

void setShown(engine::Widget* button, bool shown) {
    if (button)
        button->setVisible(shown);
}

std::string inIndianNumbers(int64_t amount) {
    return Utils::getShortStringFromInt64(amount, 5, ENumericSystem::INDIAN);
}

void setFittingTitle(engine::Button* button, const std::string& title) {
    if (!button)
        return;
    button->setTitle(title);
    button->setTitleColor(button->enabled() ? engine::Color::white : disabledTitle);
    button->setTitleSize(titleSize);
    const engine::Size size = button->size();
    ZvAnimationUtils::changeFontSizeToFitRecursive(button->titleLabel(),
                                                   {size.width - titleInset.width, size.height - titleInset.height});
}

void setPriceTitle(engine::Button* button, const char* caption, int64_t amount) {
    setFittingTitle(button, translated(caption) + " \n" + inIndianNumbers(amount));
}

} // namespace

TeenPattiHUDLayer::TeenPattiHUDLayer() = default;
TeenPattiHUDLayer::~TeenPattiHUDLayer() = default;

bool TeenPattiHUDLayer::init() {
    if (!GameHUDLayer::init())
        return false;
    setKeysEnabled(true);
    initBettingMenu();
    return true;
}

void TeenPattiHUDLayer::initSignalConnections() {
    GameHUDLayer::initSignalConnections();
    infoConnection = AppSpecificSignalManager::onHUDInfoClick.connect([this] { showInfoPopup2(false, false); });
    rankingConnection = AppSpecificSignalManager::onHUDHandRankingClick.connect([this] { showLimits(); });
}

void TeenPattiHUDLayer::initBettingMenu() {
    const auto root = ZvUI::createNodeFromTessel(hudFile);
    if (!root)
        return;
    addChild(root, hudZ);
    engine::Node* middle = ZvUI::findNodeWithName(root, "root_ui_node", false);
    if (middle)
        middle->setPosition(AppConfig::Ins().screenSize.width / 2, middle->position().y);
    bettingMenuContainer = ZvUI::findNodeWithName(middle, "betting_menu_container", false);

    const std::tuple<engine::Button*&, engine::Node*, const char*> buttons[] = {
        {packButton, bettingMenuContainer, "button_pack"},
        {showButton, bettingMenuContainer, "button_show"},
        {chaalButton, bettingMenuContainer, "button_chaal"},
        {sideShowButton, bettingMenuContainer, "button_sideshow"},
        {blindButton, bettingMenuContainer, "button_blind"},
        {plusButton, bettingMenuContainer, "button_plus"},
        {minusButton, bettingMenuContainer, "button_minus"},
        {seeButton, middle, "button_see"},
        {chipBuyButton, root, "chip_buy_button"},
    };
    for (const auto& [button, parent, name] : buttons)
        button = ZvUI::findAndAttachTesselButtonV2(
            parent, name, [this](engine::Widget* sender, engine::ETouchPhase phase) { click(sender, phase); },
            ZvUI::buttonZoom, false);
    lowMoneySign = ZvUI::findNodeWithName(root, "low_money", false);
    for (engine::Button* button : {chaalButton, blindButton, showButton, sideShowButton})
        if (button)
            button->titleLabel()->setAlign(engine::EAlign::CENTER);
    ZvUI::translateAndFit(root);
    addChatShortCuts(chatCount, chatY, chatColumns);
    likeButton->setScale(likeScale);
    likeButton->setPositionY(likeY);
    refreshBettingMenu();
}

// The table

TeenPattiHUDLayer::Table TeenPattiHUDLayer::lookAtTable() const {
    const View now = look();
    return {std::dynamic_pointer_cast<TeenPattiGameState>(now.state),
            std::dynamic_pointer_cast<TeenPattiHand>(now.own)};
}

bool TeenPattiHUDLayer::Table::isOwnTurn() const {
    return own && state->phase == TeenPattiPhase::betting && state->turnHandId == own->id &&
           own->getBetState(0) == ActionType::NONE;
}

// Returns false while the boot (the ante) is collected. The dealer holds the turn then, but nobody has to act.
bool TeenPattiHUDLayer::isOwnTurn() const {
    const Table now = lookAtTable();
    return now.state && now.isOwnTurn();
}

int64_t TeenPattiHUDLayer::Table::chaal() const {
    return state->currentBet * state->getSeenFactor();
}

bool TeenPattiHUDLayer::hasJustEntered(int32_t phase) const {
    const StatePtr before = gameManager ? gameManager->previousGameState : nullptr;
    return before && before->phase != phase && gameManager->currentGameState->phase == phase;
}

void TeenPattiHUDLayer::update(float dt) {
    const Table now = lookAtTable();
    const StatePtr before = gameManager ? gameManager->previousGameState : nullptr;
    if (!now.state)
        return;
    if (hasNewGameState && now.state->phase != TeenPattiPhase::created)
        ActivityIndicator::hide();
    if (!before)
        return;
    // Players who still have a hand stay at the table when they close the shop. The others return to the lobby.
    returnToLobbyOnPurchaseClose = !now.own;
    if (hasNewGameState) {
        // After a lost connection, it can already be the player's next turn.
        if (before->turnHandId != now.state->turnHandId ||
            before->getNewestTurnStart() != now.state->getNewestTurnStart())
            isDoubleSelected = false;
        refreshBettingMenu();
        refreshChats();
        setupGameLikeButton();
        checkAndShowSideShowPopup();
        checkAndShowLowMoneyWarning();
        checkAndShowGameVariationInfoPopup();
    }
    checkAndShowBuyIn();
    GameHUDLayer::update(dt);
}

// The betting menu

void TeenPattiHUDLayer::refreshBettingMenu() {
    const Table now = lookAtTable();
    if (!now.state || !bettingMenuContainer)
        return;
    constexpr int32_t seePhases[] = {TeenPattiPhase::betting, TeenPattiPhase::sideShowAsked,
                                     TeenPattiPhase::sideShowAccepted};
    setShown(seeButton, now.own && !now.own->cardsSeen && now.state->gameVariation != EGameVariation::TPT_TOTALBLIND &&
                            std::ranges::find(seePhases, now.state->phase) != std::end(seePhases));
    bettingMenuContainer->setVisible(now.isOwnTurn());
    noteOwnTurn(now.isOwnTurn() ? std::optional(now.own->turnStartTime) : std::nullopt,
                {packButton, chaalButton, blindButton, showButton, sideShowButton, plusButton, minusButton});
    if (!now.isOwnTurn())
        return;

    setShown(packButton, true);
    setShown(chaalButton, now.own->cardsSeen);
    setShown(blindButton, !now.own->cardsSeen);
    setShown(showButton, false);
    if (now.own->cardsSeen)
        showSeenButtons(now);
    else
        showBlindButtons(now);
    setPriceTitle(showButton, "Show", std::min(now.chaal(), now.own->balance));
    setPriceTitle(sideShowButton, "Side Show", now.chaal());
}

void TeenPattiHUDLayer::showSeenButtons(const Table& now) {
    const bool canPay = now.own->balance >= now.chaal();
    const bool isLastPair = now.state->getNumberOfNonFoldedHands() <= 2;
    const auto asked = std::dynamic_pointer_cast<TeenPattiHand>(now.state->getPreviousTurnHand());
    const bool canAsk = canPay && !isLastPair && asked && asked->cardsSeen;
    setUsable(chaalButton, canPay);
    if (canPay && isLastPair) {
        setShown(showButton, true);
        setUsable(showButton, true);
    }
    setShown(sideShowButton, !canPay || canAsk);
    setUsable(sideShowButton, canAsk);
    showPrice(chaalButton, "Chaal", now.chaal(), now.state->canHandDouble(now.own->id));
}

void TeenPattiHUDLayer::showBlindButtons(const Table& now) {
    const bool canPay = now.own->balance >= now.state->currentBet;
    const bool isLastPair = now.state->getNumberOfNonFoldedHands() <= 2;
    setUsable(blindButton, canPay);
    setShown(showButton, canPay && isLastPair);
    setShown(sideShowButton, true);
    setUsable(sideShowButton, false);
    showPrice(blindButton, "Blind", now.state->currentBet,
              now.state->canHandDouble(now.own->id) && now.state->currentBet < now.state->chaalLimit);
}

void TeenPattiHUDLayer::showPrice(engine::Button* button, const char* caption, int64_t amount, bool canDouble) {
    // A player may choose to double before they have seen their cards. Once they look at them, they have to pay more,
    // and doubling that may be too much for them.
    isDoubleSelected = isDoubleSelected && canDouble;
    setUsable(plusButton, canDouble && !isDoubleSelected);
    setUsable(minusButton, isDoubleSelected);
    if (button && !button->enabled())
        setFittingTitle(button, Utils::fillPlaceholders(translated("%s needed"), {inIndianNumbers(amount)}));
    else
        setPriceTitle(button, caption, isDoubleSelected ? 2 * amount : amount);
}

void TeenPattiHUDLayer::click(engine::Widget* sender, engine::ETouchPhase phase) {
    if (phase == engine::ETouchPhase::BEGAN && arePricesTooNew())
        return sender->cancelTouch();
    const Table now = lookAtTable();
    // Ignore taps while the server can't be reached. Otherwise the action would look done while the player's time runs
    // out.
    if (phase != engine::ETouchPhase::ENDED || !now.state || !now.own || !gameManager->canSend())
        return;
    const int64_t stake = now.state->currentBet;
    const int64_t times = isDoubleSelected ? 2 : 1;
    if (sender == plusButton || sender == minusButton) {
        isDoubleSelected = sender == plusButton;
        refreshBettingMenu();
    } else if (sender == chipBuyButton)
        onChipBuyClick();
    else if (sender == blindButton)
        sendBet(now, times * stake, isDoubleSelected ? ActionType::BLIND_DOUBLE : ActionType::BLIND);
    else if (sender == chaalButton)
        sendBet(now, times * now.chaal(), isDoubleSelected ? ActionType::CHAAL_DOUBLE : ActionType::CHAAL);
    else if (sender == seeButton)
        sendBet(now, 0, ActionType::SEE);
    else if (sender == packButton)
        sendBet(now, 0, ActionType::PACK);
    else if (sender == sideShowButton)
        sendBet(now, now.chaal(), ActionType::SIDE_SHOW);
    else if (sender == showButton)
        sendBet(now, 2 * stake, ActionType::SHOW);
    GameHUDLayer::click(sender, phase);
}

void TeenPattiHUDLayer::sendBet(const Table& now, int64_t amount, ActionType action) {
    // Store the action in the displayed state, so that the menu doesn't offer a second one before the server has
    // responded.
    if (now.own->betStates.empty() || now.own->betAmounts.empty())
        now.own->clearAll();
    const ActionType lastBet = std::exchange(now.own->betStates.front(), action);
    if (action != ActionType::SEE)
        now.own->betAmounts.front() = amount;
    SignalManager::onGameStateUpdate(now.state, gameManager->previousGameState, now.own->id, false);
    // Looking at the cards was stored like a bet, so that onGameStateUpdate lets quests count it. Since it isn't a bet,
    // restore the last one.
    if (action == ActionType::SEE) {
        now.own->betStates.front() = lastBet;
        now.own->cardsSeen = true;
    }
    refreshBettingMenu();
    gameManager->SendBetActionToServer(amount, action);
    gameManager->onUserActionSent(action);
}

// The end of a round

void TeenPattiHUDLayer::refreshChats() {
    const Table now = lookAtTable();
    if (!now.own || !hasJustEntered(TeenPattiPhase::result) || !canOfferPhrases())
        return;
    const auto players = now.state->getPlayerHandList();
    const auto stayed = std::ranges::count_if(players, [](const HandPtr& hand) { return !hand->hasFolded(); });
    const HandPtr result = now.state->getscoreHand(now.own->id);
    const bool won = result && result->balance > 0;
    offerPhrases(now.own->getBetState(0) == ActionType::PACK ? packedPhrases
                 : won && stayed == 1                        ? othersPackedPhrases
                 : won                                       ? wonPhrases
                                                             : lostPhrases);
}

void TeenPattiHUDLayer::setupGameLikeButton() {
    const Table now = lookAtTable();
    if (!now.state || !hasJustEntered(TeenPattiPhase::result) ||
        BaseSceneManager::getInst()->getCurrentConnectionMode() == EConnectionMode::OFFLINE)
        return;
    // Find the winners by what they were paid, since the highest score doesn't win in every variation.
    auto winners = now.state->scoreHands;
    std::erase_if(winners, [](const HandPtr& result) { return result->balance <= 0; });
    offerLikes(winners);
}
