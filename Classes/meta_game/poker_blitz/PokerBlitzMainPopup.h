#pragma once

#include "Classes/meta_game/CardFaces.h"
#include "Classes/meta_game/MetaGameSystemManager.h"
#include "zvui/GenericTwoButtonPopupV2.h"

class PokerBlitzGameState;
class VadCardClass;
class ZvScrollViewControllerNode;
class ZvTimerControllerNode;

// A game of Zeviv Udazo: tap the better of two hands, again and again, against the clock. Each right answer reaches the
// next milestone. A wrong answer to the first question is free, any later one ends the game. The winnings are credited
// once, however the game ends.
class PokerBlitzMainPopup : public zvui::GenericTwoButtonPopupV2 {
public:
    // The phases of the game. The values 4 and 9 are unused.
    enum class EAnimationState : int32_t {
        CARD_ENTRY = 0,
        DEAL_QUESTION = 1,
        RIGHT_ANSWER = 2,
        WRONG_ANSWER = 3,
        PURCHASE_PANEL_IN = 5,
        PURCHASE_PANEL_OUT = 6,
        ADD_EXTRA_TIME = 7,
        RESUME_QUESTION = 8,
        // Waits for a tap or the end of the time.
        WAIT = 10
    };

    static engine::RefPtr<PokerBlitzMainPopup> showTextOnlyPopup(const std::string& sceneFile);
    bool initWithCSBAndText(const std::string& sceneFile, const std::string& text, const std::string& title,
                            const std::string& left, const std::string& right) override;

    void update(float dt) override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    void onEventFrameInAnimation(const std::string& event) override;
    void refreshUIAndTranslations() override;
    void onExit() override;

    const PokerBlitzGameState& question() const { return *gameState; }

private:
    struct PokerBlitzCardInfo {
        engine::Node* node = nullptr;
        std::shared_ptr<VadCardClass> card;
    };
    using CardInfos = std::vector<PokerBlitzCardInfo>;

    // Setup
    void findCards();
    void addTimer();
    void addUserProgressScrollView();
    void listenForSignals();

    // The question and the answer
    void updateUI();
    void runAnimation(engine::Node* node, const std::string& sceneFile, const std::string& animation,
                      const std::function<void()>& onEnd);
    void go(EAnimationState state);
    void processCardFlip();
    void showFirstCards();
    void showNextCards();
    void onCardsShown();
    void fillCards();
    void glowBehindHands();
    void processBestHandSelection();
    void answer(engine::Widget* button);
    void runHighlightCardAnimation(bool wrong);
    void onAnswerShown();
    std::vector<PokerBlitzCardInfo*> allCards();

    // The clock
    void onTimeUp();
    void runTimerHighlightAnim();
    void turnTimerGlow();
    void stopClockSound();

    // Milestones and winnings
    bool isWon() const { return numOfMileStones > 0 && numOfCorrectAnswers >= numOfMileStones; }
    void updateUserMileStoneProgress();
    void updateTotalWinAmountAndScrollView();
    void runEntryAnimOnRewardTiles(int index);
    void fillRewardTile(engine::Node* tile, int index) const;
    // Writes the winnings into the texts of a panel.
    void showWinnings(engine::Node* panel) const;
    int64_t trophyPointsWon() const;
    GenericPrize::Prizes prizesWon() const;

    // Extra time, popups and the end of the game
    void updatePurchasePanel();
    void onPurchasePanelIn();
    void leavePurchasePanel();
    void addExtraTime();
    bool takeExtraTime();
    static void showPurchasePopup();
    TrophyPoints credit();
    void collect();
    void showGameOverPopup(int32_t rightAnswers);
    void showQuitPoup();
    void showHowTo();
    void onOverlayClosed();

    ZvTimerControllerNode* timerNode = nullptr;
    ZvScrollViewControllerNode* progressScrollViewController = nullptr;
    std::shared_ptr<PokerBlitzGameState> gameState;
    EAnimationState animationState = EAnimationState::CARD_ENTRY;
    CardInfos tableCardInfos;
    CardInfos leftCardInfos;
    CardInfos rightCardInfos;
    engine::Button* purchaseButton = nullptr;
    engine::Button* cancelPurchaseButton = nullptr;
    engine::Button* collectRewardsButton = nullptr;
    engine::Button* tapAnywhereButton = nullptr;
    engine::Button* infoButton = nullptr;
    engine::Node* selectedButton = nullptr;
    engine::Node* timerPanel = nullptr;
    engine::Node* timerGlow = nullptr;
    int64_t numOfAnswers = 0;
    int64_t numOfMileStones = 0;
    int32_t numOfCorrectAnswers = 0;
    bool isAnswerAnimationRunning = false;
    bool isGameOver = false;
    bool isTimeUp = false;
    bool isPurchasePanelIn = false;
    // True while a popup covers the game. The game continues, but its result waits until the popup closes.
    bool isOverlayOpen = false;
    bool isTimerWarningShown = false;
    bool hasAnsweredCurrentQuestion = false;
    // True once the winnings are credited or given up.
    bool isSettled = false;
    uint32_t clockSoundId = 0;
    CardFaces cardFaces;
};
