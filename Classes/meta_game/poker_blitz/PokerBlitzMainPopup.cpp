#include "Classes/meta_game/poker_blitz/PokerBlitzMainPopup.h"

#include "Classes/cards/GameText.h"
#include "Classes/meta_game/MiniGamePopups.h"
#include "Classes/meta_game/MiniGameTexts.h"
#include "Classes/meta_game/poker_blitz/PokerBlitzFiles.h"
#include "Classes/meta_game/poker_blitz/PokerBlitzGameState.h"
#include "Classes/meta_game/poker_blitz/PokerBlitzMiniGameManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/ui_core/CardSprite.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvSignalConnectionControllerNode.h"
#include "app_core/ui_core/ZvTimerControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/actions/Actions.h"
#include "engine/app/App.h"
#include "engine/scenefile/Timeline.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"

using namespace PokerBlitzFiles;
using Status = VADHandClass::StatusText;

namespace {

constexpr int glowTag = 500;
constexpr engine::Color rightColor{96, 230, 120, 255};
constexpr engine::Color wrongColor{240, 80, 70, 255};
// The clock starts ticking when less than the full time divided by this number is left.
constexpr int64_t warningShare = 3;

constexpr const char* cardSound = "sounds/fold.mp3";

const char* nameOf(const VADHandClass& result) {
    switch (result.statusText) {
    case Status::RoyalFlush:
        return GameText::isRoyalFlush(result) ? "ROYAL FLUSH" : "STRAIGHT FLUSH";
    case Status::fourOfAKind:
        return "FOUR OF A KIND";
    case Status::FullHouse:
        return "FULL HOUSE";
    case Status::Flush:
        return "FLUSH";
    case Status::Straight:
        return "STRAIGHT";
    case Status::ThreeOfAKind:
        return "THREE OF A KIND";
    case Status::TwoPairs:
        return "TWO PAIR";
    case Status::Pair:
        return "PAIR";
    case Status::HighCard:
        return "HIGH CARD";
    default:
        return "NONE";
    }
}

void playSound(const char* path) {
    GameSoundManager::getInstance().playEffect(path);
}

} // namespace

engine::RefPtr<PokerBlitzMainPopup> PokerBlitzMainPopup::showTextOnlyPopup(const std::string& sceneFile) {
    SignalManager::analytics_logPopupOpen("MINI_GAME_POKER_BLITZ", "");
    const auto popup = engine::make<PokerBlitzMainPopup>();
    return popup->initWithCSBAndText(sceneFile, "", "", "", "")
               ? PopupManager::open(popup, PopupIDs::MINI_GAME_POKER_BLITZ)
               : nullptr;
}

bool PokerBlitzMainPopup::initWithCSBAndText(const std::string& sceneFile, const std::string& text,
                                             const std::string& title, const std::string& left,
                                             const std::string& right) {
    if (!GenericTwoButtonPopupV2::initWithCSBAndText(sceneFile, text, title, left, right))
        return false;
    closeOnBack = false;
    const MetaGameSystemManager& event = MetaGameSystemManager::getInstance();
    ZvUI::setuiImageTextureRecursive(this, "trophy_icon", event.getTrophyPointIconImagePath(), true);
    for (engine::Button* button : {leftButton, rightButton})
        button->setEnabled(false);
    purchaseButton = attachButton("purchase_button");
    collectRewardsButton = attachButton("collect_rewards_button");
    cancelPurchaseButton = attachButton("cancel_purchase_button");
    infoButton = attachButton("info_button");
    MiniGamePopups::moveButtonsToCorner(this);
    // This button covers the whole popup, so it's shown only at the end of a lost game.
    tapAnywhereButton = attachButton("tap_anywhere_button");
    tapAnywhereButton->setVisible(false);

    const PokerBlitzMiniGameManager& game = PokerBlitzMiniGameManager::getInstance();
    gameState = PokerBlitzGameState::create();
    gameState->currentGameTime = game.getGameTime();
    numOfMileStones = std::ssize(game.getMileStones());
    updateTotalWinAmountAndScrollView();
    ZvUI::setuiTextRecursive(this, "timer_label", std::to_string(gameState->currentGameTime));
    timerPanel = ZvUI::findNodeWithName(this, "timer_panel");
    timerGlow = ZvUI::findNodeWithName(this, "timer_circle_glow");
    ZvUI::findAndSetNodeVisible(this, "game_end_indicator", false);
    ZvUI::findAndSetNodeVisible(this, "game_over_text", false);
    findCards();
    listenForSignals();
    addUserProgressScrollView();
    slidInCallback = [this] {
        addTimer();
        go(EAnimationState::CARD_ENTRY);
    };
    return true;
}

// Skips GenericTwoButtonPopupV2, which would write its texts on the answer buttons, because they have the names of its
// own buttons.
void PokerBlitzMainPopup::refreshUIAndTranslations() {
    SlideInPopup::refreshUIAndTranslations();
}

void PokerBlitzMainPopup::onExit() {
    stopClockSound();
    // The player has closed the window, which doesn't ask whether to give up the winnings.
    if (engine::isQuitting() && numOfCorrectAnswers > 0)
        credit();
    GenericTwoButtonPopupV2::onExit();
}

void PokerBlitzMainPopup::findCards() {
    const std::string back = MetaGameSystemManager::getInstance().getCardBgImagePath();
    const auto find = [&](const char* name, int count, CardInfos& infos) {
        for (int i = 1; i <= count; ++i) {
            engine::Node* node = ZvUI::findNodeWithName(this, name + std::to_string(i));
            ZvUI::setSpriteTextureRecursive(node, "card_back", back);
            infos.push_back({node, nullptr});
        }
    };
    find("FileNode_table_card_", 5, tableCardInfos);
    find("FileNode_left_card_", 2, leftCardInfos);
    find("FileNode_right_card_", 2, rightCardInfos);
}

void PokerBlitzMainPopup::listenForSignals() {
    // MetaGameSystemManager has already stored the purchase, so it isn't lost if this game is over.
    ZvSignalConnectionControllerNode::listen(this, SignalManager::onPurchaseSuccess, [this](const std::string&) {
        if (isPurchasePanelIn && !markedToClose() && takeExtraTime())
            leavePurchasePanel();
    });
    ZvSignalConnectionControllerNode::listen(this, SignalManager::applicationWillEnterForeground, [this] {
        if (timerNode && timerNode->getTimeRemainingInSeconds() < 0) {
            isTimeUp = true;
            stopClockSound();
        }
    });
}

// The clock

// Adds the clock, which starts with the second question.
void PokerBlitzMainPopup::addTimer() {
    timerNode = ZvTimerControllerNode::run(
        this, "timer", gameState->currentGameTime, ZvTimerControllerNode::PLAIN_SECONDS,
        [this](ZvTimerControllerNode*) { onTimeUp(); }, false);
    if (timerNode)
        timerNode->pauseTimer();
}

void PokerBlitzMainPopup::onTimeUp() {
    ZvUI::findAndSetNodeVisible(this, "timer", true);
    ZvUI::setuiTextRecursive(this, "timer", "00");
    if (isGameOver || isSettled)
        return;
    isTimeUp = true;
    stopClockSound();
    for (engine::Button* button : {leftButton, rightButton})
        button->setEnabled(false);
    // Let the player see first whether their last answer was right.
    if (!isAnswerAnimationRunning)
        go(EAnimationState::PURCHASE_PANEL_IN);
}

void PokerBlitzMainPopup::update(float dt) {
    if (!isTimerWarningShown && timerNode && !isTimeUp &&
        timerNode->getTimeRemainingInSeconds() < gameState->currentGameTime / warningShare) {
        isTimerWarningShown = true;
        runTimerHighlightAnim();
    }
    if (isGameOver || isTimeUp)
        stopClockSound();
    GenericTwoButtonPopupV2::update(dt);
}

void PokerBlitzMainPopup::runTimerHighlightAnim() {
    stopClockSound();
    clockSoundId = GameSoundManager::getInstance().doPlayEffect("sounds/clock_2_ticks.mp3", true, false);
    ZvUI::runRepeatOrNonRepeatAnim(timerPanel, timerFile, false, true, "", "timer_highlight_anim", nullptr, [this] {
        if (!isGameOver && !isTimeUp)
            return;
        timerPanel->stopAll();
        timerGlow->stopAll();
    });
}

void PokerBlitzMainPopup::stopClockSound() {
    GameSoundManager::getInstance().stopEffect(std::exchange(clockSoundId, 0));
}

// Rotates the glow around the clock, once per second.
void PokerBlitzMainPopup::turnTimerGlow() {
    timerGlow->stopByTag(glowTag);
    const auto rotate = engine::forever(engine::rotateBy(1, 360));
    rotate->setTag(glowTag);
    timerGlow->run(rotate);
}

// The question

void PokerBlitzMainPopup::go(EAnimationState state) {
    animationState = state;
    updateUI();
}

void PokerBlitzMainPopup::updateUI() {
    using enum EAnimationState;
    switch (animationState) {
    case CARD_ENTRY:
        return runAnimation(rootNode, gameFile, "card_entry", [this] { go(DEAL_QUESTION); });
    case DEAL_QUESTION:
        turnTimerGlow();
        return processCardFlip();
    case RIGHT_ANSWER:
        return runHighlightCardAnimation(false);
    case WRONG_ANSWER:
        return runHighlightCardAnimation(true);
    case PURCHASE_PANEL_IN:
        // The player may have extra time that they paid for too late in an earlier game.
        if (takeExtraTime())
            return go(ADD_EXTRA_TIME);
        // If the event has ended, there is nothing to collect.
        if (!PokerBlitzMiniGameManager::getInstance().sanityCheck())
            return showGameOverPopup(numOfCorrectAnswers);
        updatePurchasePanel();
        return runAnimation(rootNode, gameFile, "purchase_enter_anim", [this] { onPurchasePanelIn(); });
    case PURCHASE_PANEL_OUT:
        return runAnimation(rootNode, gameFile, "purchase_exit_anim", [this] { go(ADD_EXTRA_TIME); });
    case ADD_EXTRA_TIME:
        return addExtraTime();
    case RESUME_QUESTION:
        turnTimerGlow();
        return processBestHandSelection();
    case WAIT:
        return;
    }
}

// Plays an animation and then calls `onEnd`. If the scene file lacks the animation, calls it immediately.
void PokerBlitzMainPopup::runAnimation(engine::Node* node, const std::string& sceneFile, const std::string& animation,
                                       const std::function<void()>& onEnd) {
    if (!ZvUI::runRepeatOrNonRepeatAnim(node, sceneFile, true, false, animation, "", onEnd, nullptr, false,
                                        [this](const engine::TimelineKey& key) { onEventFrameInAnimation(key.text); }))
        onEnd();
}

void PokerBlitzMainPopup::onEventFrameInAnimation(const std::string& event) {
    if (event == "reward_tile_anim") {
        runEntryAnimOnRewardTiles(0);
    } else if (event == "add_timer_anim") {
        ZvUI::runRepeatOrNonRepeatAnim(timerPanel, timerFile, true, false, "show_timer_anim", "");
        timerGlow->setVisible(true);
    } else if (event == "time_change_callback") {
        // Set the clock to the extra time, whatever time was left. The next warning comes when a third of it is left.
        const int64_t seconds = PokerBlitzMiniGameManager::getInstance().getExtraPurchaseTime();
        timerNode->setRemainingTime(seconds, true);
        timerNode->pauseTimer();
        isTimerWarningShown = false;
        gameState->currentGameTime = seconds;
    }
    GenericTwoButtonPopupV2::onEventFrameInAnimation(event);
}

std::vector<PokerBlitzMainPopup::PokerBlitzCardInfo*> PokerBlitzMainPopup::allCards() {
    std::vector<PokerBlitzCardInfo*> all;
    for (CardInfos* infos : {&tableCardInfos, &leftCardInfos, &rightCardInfos})
        for (PokerBlitzCardInfo& info : *infos)
            all.push_back(&info);
    return all;
}

void PokerBlitzMainPopup::processCardFlip() {
    gameState->initalizeGameState();
    if (numOfAnswers == 1)
        timerNode->resumeTimer();
    if (numOfAnswers < 1)
        showFirstCards();
    else
        showNextCards();
    timerGlow->setColor(engine::Color::white);
}

void PokerBlitzMainPopup::showFirstCards() {
    fillCards();
    const auto cards = allCards();
    for (const PokerBlitzCardInfo* info : cards) {
        playSound(cardSound);
        runAnimation(info->node, cardFile, "move_to_front", [this, isLast = info == cards.back()] {
            if (!isLast)
                return;
            glowBehindHands();
            onCardsShown();
            go(EAnimationState::WAIT);
        });
    }
}

void PokerBlitzMainPopup::showNextCards() {
    const auto cards = allCards();
    for (const PokerBlitzCardInfo* info : cards) {
        playSound(cardSound);
        const bool isLast = info == cards.back();
        runAnimation(info->node, cardFile, "move_to_back", [this, node = info->node, isLast] {
            // Once the last card is face down, fill in the cards of the next question.
            if (isLast) {
                fillCards();
                if (!isTimeUp) {
                    hasAnsweredCurrentQuestion = false;
                    timerNode->resumeTimer();
                }
                if (!isTimeUp)
                    animationState = EAnimationState::WAIT;
            }
            playSound(cardSound);
            runAnimation(node, cardFile, "move_to_front", [this, isLast] {
                if (isLast)
                    onCardsShown();
            });
        });
    }
}

void PokerBlitzMainPopup::onCardsShown() {
    for (engine::Button* button : {leftButton, rightButton})
        button->setEnabled(!isTimeUp && !isGameOver);
}

// Shows new players where to tap, until they have answered a question.
void PokerBlitzMainPopup::glowBehindHands() {
    for (const char* name : {"left_hand_glow_node", "right_hand_glow_node"}) {
        engine::Node* glow = ZvUI::findNodeWithName(this, name);
        ZvUI::runRepeatOrNonRepeatAnim(glow, glowFile, false, true, "", "card_bg_glow_anim", nullptr, [this, glow] {
            if (numOfAnswers >= 1)
                glow->setVisible(false);
        });
    }
}

void PokerBlitzMainPopup::fillCards() {
    const auto fill = [this](int64_t handId, CardInfos& infos) {
        const VADHandClass::CardSet cards = gameState->getHandById(handId)->getCardList(0);
        for (size_t i = 0; i < std::min(cards.size(), infos.size()); ++i) {
            infos[i].card = cards[i];
            ZvUI::setSpriteTextureRecursive(infos[i].node, "card_front",
                                            CardSprite::getCardFileNameFromId(cards[i]->id));
        }
    };
    fill(VADHandClass::boardId, tableCardInfos);
    fill(1, leftCardInfos);
    fill(2, rightCardInfos);
}

// After the player has got extra time, continues the question that was open when the time ran out.
void PokerBlitzMainPopup::processBestHandSelection() {
    ZvUI::runRepeatOrNonRepeatAnim(rootNode, gameFile, true, false, "pick_best_hand", "");
    animationState = EAnimationState::WAIT;
    timerNode->resumeTimer();
    ZvUI::findAndSetNodeVisible(this, "game_end_indicator", false);
    isTimerWarningShown = false;
    onCardsShown();
}

// The answer

void PokerBlitzMainPopup::click(engine::Widget* sender, engine::ETouchPhase phase) {
    if (phase != engine::ETouchPhase::ENDED || !sender)
        return;
    // Don't call the base class, which would close the game.
    if (sender == leftButton || sender == rightButton)
        answer(sender);
    else if (sender == purchaseButton)
        showPurchasePopup();
    else if (sender == collectRewardsButton || sender == cancelPurchaseButton)
        collect();
    else if (sender == tapAnywhereButton)
        showGameOverPopup(numOfCorrectAnswers);
    else if (sender == infoButton)
        showHowTo();
    else if (sender == closeButton && !isGameOver)
        showQuitPoup();
}

void PokerBlitzMainPopup::answer(engine::Widget* button) {
    // Ignore a second finger.
    if (isTimeUp || isGameOver || isAnswerAnimationRunning || !button->enabled())
        return;
    for (engine::Button* hand : {leftButton, rightButton})
        hand->setEnabled(false);
    if (numOfAnswers++ == 0) {
        timerGlow->setVisible(true);
        turnTimerGlow();
    }
    const auto winner = gameState->getWinningScoreHand();
    const bool isRight = winner && winner->id == (button == leftButton ? 1 : 2);
    hasAnsweredCurrentQuestion = true;
    selectedButton = button;
    if (isRight) {
        ++numOfCorrectAnswers;
        isGameOver = isWon();
        updateUserMileStoneProgress();
        updateTotalWinAmountAndScrollView();
        playSound("csd_resources/sounds_v2/notification_ting_tong.mp3");
    } else {
        // A wrong answer to the first question is free.
        isGameOver = numOfAnswers >= 2;
        playSound(isGameOver ? "sounds/error_sound2_2.mp3" : "sounds/error_sound3_2.mp3");
    }
    timerGlow->setColor(isRight ? rightColor : wrongColor);
    if (isGameOver) {
        timerNode->pauseTimer();
        timerGlow->setVisible(false);
        stopClockSound();
        ZvUI::findAndSetNodeVisible(this, "game_end_indicator", !isWon());
    }
    isAnswerAnimationRunning = true;
    go(isRight ? EAnimationState::RIGHT_ANSWER : EAnimationState::WRONG_ANSWER);
}

void PokerBlitzMainPopup::runHighlightCardAnimation(bool wrong) {
    const bool isLoss = wrong && numOfAnswers > 1;
    const auto show = [this](const char* name, bool visible) { ZvUI::findAndSetNodeVisible(this, name, visible); };
    show("red_signal", isLoss);
    if (isLoss)
        show("game_over_text", true);
    for (const char* name : {"panel_addition_chips", "panel_addition_tp", "green_signal"})
        show(name, !wrong);
    show("wrong_ans_text_panel", wrong);

    const char* cardAnimation = isLoss  ? "final_wrong_ans_card_highlight_anim"
                                : wrong ? "wrong_ans_card_highlight_anim"
                                        : "right_ans_card_highlight_anim";
    for (const PokerBlitzCardInfo* info : allCards())
        if (info->card && gameState->isCardPartOfWinningHand(info->card->id))
            ZvUI::runRepeatOrNonRepeatAnim(info->node, cardFile, true, false, cardAnimation, "");
    for (const auto& hand : gameState->scoreHands)
        ZvUI::setuiTextRecursive(this, hand->id == 1 ? "left_label" : "right_label",
                                 MiniGameTexts::sentence(nameOf(*hand), {}));

    // After a wrong answer the other hand glows green.
    const bool isLeftBetter = (selectedButton == leftButton) != wrong;
    for (const char* name : {"left_panel", "right_panel"}) {
        engine::Node* panel = ZvUI::findNodeWithName(this, name);
        const bool isBetter = isLeftBetter == (name == std::string_view("left_panel"));
        ZvUI::findAndSetNodeVisible(panel, "card_glow_green", isBetter);
        ZvUI::findAndSetNodeVisible(panel, "card_glow_red", !isBetter);
    }
    runAnimation(rootNode, gameFile, isLoss || isWon() ? "final_ans_highlight_anim" : "ans_highlight_anim",
                 [this] { onAnswerShown(); });
}

void PokerBlitzMainPopup::onAnswerShown() {
    isAnswerAnimationRunning = false;
    if (!isGameOver)
        return go(isTimeUp ? EAnimationState::PURCHASE_PANEL_IN : EAnimationState::DEAL_QUESTION);
    animationState = EAnimationState::WAIT;
    if (isWon())
        return showGameOverPopup(numOfCorrectAnswers);
    ZvUI::runRepeatOrNonRepeatAnim(rootNode, gameFile, true, false, "game_over_anim", "");
    tapAnywhereButton->setVisible(true);
}
