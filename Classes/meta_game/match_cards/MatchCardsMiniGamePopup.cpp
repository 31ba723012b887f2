#include "Classes/meta_game/match_cards/MatchCardsMiniGamePopup.h"

#include "Classes/meta_game/MetaGameSystemManager.h"
#include "Classes/meta_game/MetaGameSystemUIHelper.h"
#include "Classes/meta_game/MiniGamePopups.h"
#include "Classes/meta_game/MiniGameSteps.h"
#include "Classes/meta_game/MiniGameTexts.h"
#include "Classes/meta_game/Shuffle.h"
#include "Classes/meta_game/match_cards/MatchCardsFiles.h"
#include "Classes/meta_game/match_cards/MatchCardsMiniGameManager.h"
#include "Classes/shaders/ShaderTesting.h"
#include "Classes/ui/popups/CounterControllerNode.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/ui_core/CardSprite.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvTimerControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/actions/Actions.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Text.h"

using namespace MatchCardsFiles;
using enum MatchCardsMiniGamePopup::ECardAnimType;

namespace {

constexpr uint8_t opaque = 255;
constexpr uint8_t faintMarker = 50;

// Before the cards are dealt, the clock takes this long to count up to the full time.
constexpr float warmUpSeconds = 1;
// Distance between the cells of the grid.
constexpr float gap = 20;
// Seconds between two dealt cards. Each card also takes that long to reach its cell.
constexpr float dealSeconds = 0.1f;
constexpr int topZ = 1000;

constexpr float handSeconds = 0.2f;
// Index of the card that a hand points at for new players.
constexpr size_t cardWithHand = 7;

GameSoundManager& sounds() {
    return GameSoundManager::getInstance();
}

MetaGameSystemUIHelper& screens() {
    return MetaGameSystemUIHelper::getInstance();
}

engine::Vec2 middleOf(const engine::Node* node) {
    return {node->size().width / 2, node->size().height / 2};
}

std::string rankName(int32_t cardId) {
    return "rank_" + std::to_string(VadCardClass::getRankFromId(cardId));
}

// Makes the button of a turned card grey, so that automated tests don't tap it again.
void setTurned(engine::Node* card, int32_t cardId, bool turned) {
    if (auto* button = ZvUI::find<engine::Button>(card, rankName(cardId)))
        button->setBright(!turned);
}

const char* animationOf(MatchCardsMiniGamePopup::ECardAnimType type) {
    switch (type) {
    case NO_ANIM:
        return "no_anim";
    case MOVE_TO_FRONT:
        return "move_to_front";
    case MOVE_TO_BACK:
    case MOVE_TO_BACK_DEFERRED:
        return "move_to_back";
    case CARD_DISAPPEAR:
        return "card_disappear_anim";
    default:
        return "unknown";
    }
}

} // namespace

void MatchCardsMiniGamePopup::startGame() {
    const auto config = MatchCardsMiniGameManager::getInstance().getConfig();
    if (!config || !config->isPlayable())
        return;
    SignalManager::analytics_logPopupOpen("MINI_GAME_MATCH_CARDS_MAIN_POPOP", "");
    if (const auto popup = create())
        PopupManager::open(popup, PopupIDs::MINI_GAME_MATCH_CARDS_MAIN_POPOP);
}

bool MatchCardsMiniGamePopup::isFirstTimeUser() {
    return MetaGameSystemManager::getInstance().isNewInEvent(FutureEventTypes::matchCardsSeen);
}

void MatchCardsMiniGamePopup::updateFUERelatedFutureEvent() {
    MetaGameSystemManager::getInstance().markSeenInEvent(FutureEventTypes::matchCardsSeen);
}

engine::RefPtr<MatchCardsMiniGamePopup> MatchCardsMiniGamePopup::create() {
    const auto popup = engine::make<MatchCardsMiniGamePopup>();
    return popup->init() ? popup : nullptr;
}

MatchCardsMiniGamePopup::Cards MatchCardsMiniGamePopup::dealPairs(int64_t count) {
    Cards pairs;
    if (count % 2 != 0)
        return pairs;
    VADHandClass hand(-1, false);
    hand.initializeHandWithFullDeck(true, 0);
    Cards deck = hand.getCardList(0);
    while (std::ssize(pairs) < count && !deck.empty()) {
        const auto card = deck.front();
        deck.erase(deck.begin());
        const auto partner =
            std::ranges::find_if(deck, [&](const auto& other) { return isAMatchingPair(card->id, other->id); });
        if (partner == deck.end())
            continue;
        pairs.push_back(card);
        pairs.push_back(*partner);
        deck.erase(partner);
    }
    shuffleForGame(pairs);
    return pairs;
}

bool MatchCardsMiniGamePopup::isAMatchingPair(int32_t cardId1, int32_t cardId2) {
    return cardId1 != -1 && cardId2 != -1 &&
           VadCardClass::getRankFromId(cardId1) == VadCardClass::getRankFromId(cardId2);
}

// Opening and dealing

bool MatchCardsMiniGamePopup::init() {
    const MatchCardsMiniGameManager& game = MatchCardsMiniGameManager::getInstance();
    const auto config = game.getConfig();
    if (!config || !config->isPlayable())
        return false;
    firstTimeUser = isFirstTimeUser();
    gridColumns = config->numColumns;
    gridRows = config->numRows;
    gameTimeSecs = config->timeRangeAndRewards.back()->maxTime;
    tableCards = dealPairs(gridColumns * gridRows);
    if (!SlideInPopup::init())
        return false;
    closeOnBackgroundTouch = false;
    closeOnBack = false;
    setBGLayerOpacity(opaque);
    return true;
}

std::string MatchCardsMiniGamePopup::getCSBFilePath() {
    return gameFile;
}

SlideInPopup::AnimationCSBSpecs MatchCardsMiniGamePopup::getSlideInOutAnimPaths() {
    AnimationCSBSpecs specs{gameFile, "center_pop_in", "center_pop_out"};
    specs.repeatAnim = "animation0";
    return specs;
}

// The popup appears in place instead of sliding in.
void MatchCardsMiniGamePopup::setInAndOutPositions() {
    inPosition = outPosition = {AppConfig::Ins().screenSize.width / 2, bgNode->position().y};
}

void MatchCardsMiniGamePopup::extractElementsFromCSB() {
    const MetaGameSystemManager& event = MetaGameSystemManager::getInstance();
    cardsPanel = ZvUI::findNodeWithName(bgNode, "cards_panel");
    infoButton = attachButton("info_button");
    MiniGamePopups::moveButtonsToCorner(bgNode);
    startButton = attachButton("start_game_button");
    if (firstTimeUser) {
        screens().addHandPointerOnNode(infoButton, middleOf(infoButton) + engine::Vec2{10, -10}, 1);
        screens().addHandPointerOnNode(startButton, middleOf(startButton) + engine::Vec2{20, -25}, 1.2f);
    }
    addProgressBar();
    addInfoPanel();
    engine::Node* rewards = ZvUI::findNodeWithName(bgNode, "reward_holder_node");
    for (const char* name : {"amount_before_label", "amount_after_label"})
        ZvUI::setuiTextRecursive(rewards, name, "0");
    ZvUI::findAndSetNodeVisible(bgNode, "FileNode_fue", false);
    ZvUI::setuiTextRecursive(bgNode, "timer", "00");
    ZvUI::setSpriteTextureRecursive(ZvUI::findNodeWithName(bgNode, "deck"), "card_back", event.getCardBgImagePath(),
                                    true);
}

void MatchCardsMiniGamePopup::addProgressBar() {
    progressPanel = ZvUI::findNodeWithName(bgNode, "progress_panel");
    progressBar = ZvUI::find<engine::LoadingBar>(progressPanel, "progress_bar");
    const engine::RefPtr<engine::Widget> time = ZvUI::find<engine::Widget>(progressPanel, "milestone_time");
    const engine::RefPtr<engine::Widget> trophy = ZvUI::find<engine::Widget>(progressPanel, "trophy_icon");
    if (!progressBar || !time || !trophy)
        return;
    progressBar->setPercent(0);
    const std::string icon = MetaGameSystemManager::getInstance().getTrophyPointIconImagePath();
    for (const char* name : {"trophy_icon_main", "trophy_icon_shadow"})
        ZvUI::setuiImageTextureRecursive(trophy, name, icon);
    ZvUI::findAndSetNodeVisible(trophy, "trophy_icon_shadow", false);
    time->removeFromParent();
    trophy->removeFromParent();

    const auto rows = MatchCardsMiniGameManager::getInstance().getTimeRangeAndRewrdVec();
    for (auto row = rows.rbegin(); row != rows.rend(); ++row)
        addProgressMarker((*row)->minTime, *time, trophy);
    addProgressMarker(gameTimeSecs, *time, nullptr);
}

void MatchCardsMiniGamePopup::addProgressMarker(int64_t seconds, const engine::Widget& time,
                                                const engine::Widget* trophy) {
    const float length = progressBar->size().width * progressBar->scaleX();
    const float x = progressBar->position().x - length * progressBar->anchor().x +
                    length * static_cast<float>(seconds) / static_cast<float>(gameTimeSecs);
    const auto add = [&](const engine::Widget& sample) {
        const auto marker = sample.clone();
        marker->setPositionX(x);
        progressPanel->addChild(marker);
        return marker.get();
    };
    engine::Node* timeMarker = add(time);
    for (const char* name : {"time_text_active", "time_text_inactive"})
        ZvUI::setuiTextRecursive(timeMarker, name, std::to_string(seconds) + "s");
    progressMarkers.push_back({seconds, timeMarker, trophy ? add(*trophy) : nullptr});
}

void MatchCardsMiniGamePopup::addInfoPanel() {
    engine::Node* panel = ZvUI::findNodeWithName(bgNode, "info_panel");
    ZvUI::setuiImageTextureRecursive(panel, "tp_icon",
                                     MetaGameSystemManager::getInstance().getTrophyPointIconImagePath(), true);
    const auto rows = MatchCardsMiniGameManager::getInstance().getTimeRangeAndRewrdVec();
    if (rows.size() != 3)
        return;
    for (size_t i = 0; i < rows.size(); ++i)
        ZvUI::setuiTextRecursive(panel, "time_text_" + std::to_string(i),
                                 MiniGameTexts::sentence("%s - %s Sec :", {std::to_string(rows[i]->maxTime),
                                                                           std::to_string(rows[i]->minTime)}));
}

void MatchCardsMiniGamePopup::onSlideInComplete() {
    alarmId = sounds().doPlayEffect("sounds/alarm-clock-short_1.mp3", true, true);
    progressBar->run(engine::sequence(engine::progress(warmUpSeconds, 0, 100), engine::call([this] {
                                          stopAlarm();
                                          addCards();
                                      })));
    if (auto* clock = ZvUI::find<engine::Text>(bgNode, "timer")) {
        const auto counter =
            CounterControllerNode::create(0, warmUpSeconds, 0, gameTimeSecs, CounterControllerNode::EFormatType::PLAIN,
                                          [this](CounterControllerNode*) { updateTimerlabel(); });
        counter->setName("counter_controller");
        clock->addChild(counter);
        counter->startCounter();
    }
    SlideInPopup::onSlideInComplete();
}

void MatchCardsMiniGamePopup::stopAlarm() {
    sounds().stopEffect(std::exchange(alarmId, 0));
}

// Creates the clock, which is paused until the game starts.
void MatchCardsMiniGamePopup::updateTimerlabel() {
    gameTimer = ZvTimerControllerNode::run(bgNode, "timer", gameTimeSecs, ZvTimerControllerNode::PLAIN_SECONDS,
                                           [this](ZvTimerControllerNode*) {
                                               ZvUI::findAndSetNodeVisible(bgNode, "timer", true);
                                               ZvUI::setuiTextRecursive(bgNode, "timer", "00");
                                               gameRunning = false;
                                               showGameOverPopup(-1);
                                           });
    if (gameTimer)
        gameTimer->pauseTimer();
}

engine::RefPtr<engine::Node> MatchCardsMiniGamePopup::createCard(int32_t cardId) const {
    const auto loaded = ZvUI::createNodeFromTessel(cardFile);
    const engine::RefPtr<engine::Node> card = ZvUI::findNodeWithName(loaded, "single_card");
    if (!card)
        return nullptr;
    card->removeFromParent();
    ZvUI::setSpriteTextureRecursive(card, "card_back", MetaGameSystemManager::getInstance().getCardBgImagePath(), true);
    ZvUI::setSpriteTextureRecursive(card, "card_front", CardSprite::getCardFileNameFromId(cardId));
    return card;
}

// Deals the cards from the deck to their cells, starting in the upper right corner.
void MatchCardsMiniGamePopup::addCards() {
    engine::Node* deck = ZvUI::findNodeWithName(bgNode, "deck_pos");
    if (!cardsPanel || !deck)
        return;
    const auto columns = static_cast<float>(gridColumns);
    const auto rows = static_cast<float>(gridRows);
    const engine::Size cell{(cardsPanel->size().width - gap * columns) / columns,
                            (cardsPanel->size().height - gap * rows) / rows};
    for (size_t i = 0; i < tableCards.size(); ++i) {
        const int32_t cardId = tableCards[i]->id;
        const auto card = createCard(cardId);
        if (!card)
            return;
        card->setPosition(cardsPanel->toLocal(deck->parent()->toWorld(deck->position())));
        const float scale = std::min(cell.width / card->size().width, cell.height / card->size().height);
        card->setScale(deck->scale());
        card->setZ(topZ - static_cast<int>(i));
        const float column = columns - 1 - static_cast<float>(i % static_cast<size_t>(gridColumns));
        const size_t rowNumber = i / static_cast<size_t>(gridColumns);
        const float row = rows - 1 - static_cast<float>(rowNumber);
        const engine::Vec2 target{(column + 0.5f) * cell.width + gap / 2 + column * gap,
                                  (row + 0.5f) * cell.height + gap / 2 + row * gap};
        const bool isLast = i + 1 == tableCards.size();
        card->run(
            engine::sequence(engine::delay(static_cast<float>(i) * dealSeconds),
                             engine::together(engine::moveTo(dealSeconds, target), engine::scaleTo(dealSeconds, scale)),
                             engine::call([this, isLast] {
                                 sounds().playEffect("sounds/04_card_move.mp3");
                                 if (isLast)
                                     onCardsDealt();
                             })));
        cardsPanel->addChild(card);
        if (firstTimeUser && i == std::min(cardWithHand, tableCards.size() - 1))
            screens().addHandPointerOnNode(card, middleOf(card), 1);
        auto* button = ZvUI::findAndAttachTesselButton(
            card, "card_button", [this, node = card.get(), cardId](engine::Widget*) { onCardTapped(node, cardId); });
        // The name lets automated tests find pairs.
        if (button)
            button->setName(rankName(cardId));
    }
}

void MatchCardsMiniGamePopup::onCardsDealt() {
    if (!firstTimeUser) {
        sounds().playEffect("csd_resources/sounds_v2/spinwheel_chimes.mp3");
        return showStartPanel();
    }
    engine::Node* steps = ZvUI::findNodeWithName(bgNode, "FileNode_fue");
    MiniGameSteps::begin(steps, firstStepsFile, [this, steps] {
        steps->setVisible(false);
        showStartPanel();
        screens().showHandPointerOnNodeWithDelay(infoButton, handSeconds / 2);
    });
}

void MatchCardsMiniGamePopup::showStartPanel() {
    const auto ready = [this] { readyToStart = true; };
    if (!ZvUI::runRepeatOrNonRepeatAnim(bgNode, gameFile, true, false, "start_game_panel_move_in", "", ready))
        ready();
}

void MatchCardsMiniGamePopup::startPlaying() {
    updateFUERelatedFutureEvent();
    if (!readyToStart || gameRunning || !gameTimer)
        return;
    if (!MiniGamePopups::canBegin(EGameId::matchCardsMiniGame))
        return screens().leaveGame(this, {});
    gameRunning = true;
    startButton->setEnabled(false);
    sounds().playEffect("sounds/tap2.mp3");
    for (engine::Node* button : {startButton, infoButton})
        screens().removeHandPointerOnNode(button);
    screens().showHandPointerOnNodeWithDelay(cardsPanel, handSeconds / 2);
    ZvUI::runRepeatOrNonRepeatAnim(bgNode, gameFile, true, false, "start_game_panel_move_out", "");
    gameTimer->resumeTimer();
}

void MatchCardsMiniGamePopup::update(float dt) {
    if (gameRunning)
        updateProgressBarPanel();
    SlideInPopup::update(dt);
}

void MatchCardsMiniGamePopup::updateProgressBarPanel() {
    const int64_t left = gameTimer ? gameTimer->getTimeRemainingInSeconds() : -1;
    if (left < 0 || areAllPairsMatched())
        return;
    progressBar->setPercent(static_cast<float>(left) * 100 / static_cast<float>(gameTimeSecs));
    for (const ProgressMarker& marker : progressMarkers) {
        const bool isActive = left >= marker.seconds && left != 0;
        marker.time->setOpacity(isActive ? opaque : faintMarker);
        ShaderTesting::getInstance().applyShaderToImages(marker.trophy, "trophy_icon_main",
                                                         isActive ? ShaderTesting::EShader::PLAIN
                                                                  : ShaderTesting::EShader::GREY_SCALE);
        for (const char* name : {"arrow_active", "time_text_active", "normal_bg"})
            ZvUI::findAndSetNodeVisible(marker.trophy, name, isActive);
        for (const char* name : {"arrow_inactive", "time_text_inactive", "shadow_bg"})
            ZvUI::findAndSetNodeVisible(marker.trophy, name, !isActive);
    }
}

// The game

bool MatchCardsMiniGamePopup::areAllPairsMatched() const {
    return numOfMatchedCards == tableCards.size();
}

void MatchCardsMiniGamePopup::onCardTapped(engine::Node* node, int32_t cardId) {
    if (!gameRunning)
        return;
    if (firstTimeUser)
        screens().removeHandPointerOnNode(cardsPanel);
    const auto isOpen = [node](const CardPtr& card) { return card && card->cardNode == node && !card->settled; };
    if (std::ranges::any_of(openPairs, [&](const Pair& pair) { return isOpen(pair.first) || isOpen(pair.second); }))
        return;
    sounds().playEffect("sounds/tap2.mp3");
    setTurned(node, cardId, true);
    handlePreviousOpenPair();

    auto card = std::make_shared<SelectedCard>();
    card->cardNode = node;
    card->cardId = cardId;
    if (openPairs.empty() || openPairs.back().second)
        openPairs.emplace_back(card, nullptr);
    else
        openPairs.back().second = card;
    processMatchingLogic();
    runAnimationOnCard(card);
}

// If the player taps a third card while two that don't match are still turning, these two are turned back after the
// next animation.
void MatchCardsMiniGamePopup::handlePreviousOpenPair() {
    if (openPairs.empty() || !openPairs.back().second)
        return;
    const auto& [first, second] = openPairs.back();
    if (isAMatchingPair(first->cardId, second->cardId) ||
        (first->animType != MOVE_TO_FRONT && second->animType != MOVE_TO_FRONT))
        return;
    first->nextAnimType = second->nextAnimType = MOVE_TO_BACK_DEFERRED;
}

void MatchCardsMiniGamePopup::processMatchingLogic() {
    const auto& [first, second] = openPairs.back();
    if (!second || !isAMatchingPair(first->cardId, second->cardId))
        return;
    first->nextAnimType = second->nextAnimType = CARD_DISAPPEAR;
    updateRewardPanel();
    numOfMatchedCards += 2;
    if (!areAllPairsMatched())
        return;
    // Stop the clock, since the points depend on the time left.
    gameTimer->pauseTimer();
    gameRunning = false;
    progressBar->stopAll();
    for (engine::Button* button : {infoButton, closeButton})
        button->setEnabled(false);
}

void MatchCardsMiniGamePopup::updateRewardPanel() {
    engine::Node* rewards = ZvUI::findNodeWithName(bgNode, "reward_holder_node");
    const GenericPrize::Prizes prize = MatchCardsMiniGameManager::getInstance().getMatchedPairPrize();
    const auto show = [rewards](const char* name, int64_t chips, const char* sign = "") {
        ZvUI::setuiTextRecursive(rewards, name, sign + std::to_string(chips));
    };
    show("amount_before_label", MiniGameTexts::chips(wonPrizes));
    wonPrizes.insert(wonPrizes.end(), prize.begin(), prize.end());
    show("amount_after_label", MiniGameTexts::chips(wonPrizes));
    show("delta_amount", MiniGameTexts::chips(prize), "+");
    ZvUI::runRepeatOrNonRepeatAnim(rewards, rewardFile, true, false, "animation_coin_appear", "");
}

void MatchCardsMiniGamePopup::runAnimationOnCard(const CardPtr& card) {
    if (card->animType == CARD_DISAPPEAR)
        sounds().playEffect("csd_resources/sounds_v2/notification_ting_tong.mp3");
    // If the scene file lacks the animation, continue immediately.
    if (!ZvUI::runRepeatOrNonRepeatAnim(
            card->cardNode, cardFile, true, false, animationOf(card->animType), "",
            [this, card] { onCardRested(card); }, nullptr, true))
        onCardRested(card);
}

void MatchCardsMiniGamePopup::runAnimationOnCard(const CardPtr& card, ECardAnimType now, ECardAnimType next) {
    card->animType = now;
    card->nextAnimType = next;
    runAnimationOnCard(card);
}

void MatchCardsMiniGamePopup::onCardRested(const CardPtr& card) {
    if (card->nextAnimType == REMOVED) {
        if (areAllPairsMatched() && gameTimer)
            showGameOverPopup(gameTimer->getTimeRemainingInSeconds());
        return;
    }
    if (card->nextAnimType == NO_ANIM) {
        card->settled = true;
        setTurned(card->cardNode, card->cardId, false);
        return;
    }
    if (turnLastPair(card))
        return;
    if (!runPending(MOVE_TO_BACK_DEFERRED, NO_ANIM))
        runPending(CARD_DISAPPEAR, REMOVED);
}

// If this is the second card of the two that the player turned last, turns both back or removes them. Returns whether
// the second card is now being animated.
bool MatchCardsMiniGamePopup::turnLastPair(const CardPtr& card) {
    const CardPtr first = openPairs.back().first;
    const CardPtr second = openPairs.back().second;
    if (card != second)
        return false;
    const auto runBoth = [&, this](ECardAnimType pending, ECardAnimType now, ECardAnimType next) {
        if (first->nextAnimType == pending)
            runAnimationOnCard(first, now, next);
        if (second->nextAnimType != pending)
            return false;
        runAnimationOnCard(second, now, next);
        return true;
    };
    return runBoth(AWAIT_RESULT, MOVE_TO_BACK, NO_ANIM) || runBoth(CARD_DISAPPEAR, CARD_DISAPPEAR, REMOVED);
}

// Starts the animation `pending` on the turned cards that are waiting for it, pair by pair. `next` is their state after
// it. Stops after the first pair whose second card was waiting. Returns false if there is no such pair.
bool MatchCardsMiniGamePopup::runPending(ECardAnimType pending, ECardAnimType next) {
    const std::vector<Pair> pairs = openPairs;
    for (const auto& [first, second] : pairs) {
        if (!second)
            continue;
        if (first->nextAnimType == pending)
            runAnimationOnCard(first, pending, next);
        if (second->nextAnimType == pending) {
            runAnimationOnCard(second, pending, next);
            return true;
        }
    }
    return false;
}
