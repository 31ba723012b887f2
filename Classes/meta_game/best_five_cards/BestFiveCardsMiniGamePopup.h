#pragma once

#include "Classes/cards/VADHandClass.h"
#include "Classes/meta_game/CardFaces.h"
#include "app_core/events/Signal.h"
#include "app_core/ui_core/SlideInPopup.h"

class CardSprite;
class ZvTimerControllerNode;

// A game of Best Five Cards. 24 cards show their faces for a moment, then the player picks five of them from memory.
// The better the poker hand, the more points they get. New cards are dealt until the time is up.
class BestFiveCardsMiniGamePopup : public SlideInPopup {
public:
    // Starts the game. Players who are new to it in this event see the instructions first.
    static void checkAndStartGame();
    static bool isFirstTimeUser();
    static void increaseNumOfTimesPopupSeen();
    static void showBestFiveCardsMiniGamePopup();
    static engine::RefPtr<BestFiveCardsMiniGamePopup> create();

    // Return the hand's name in the configuration, and its name on the screen.
    static std::string getStatusTextString(const std::shared_ptr<VADHandClass>& scoreHand);
    static std::string getVisibleStatusTextString(const std::string& hand);

    bool init() override;
    void update(float dt) override;
    void onExit() override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    std::string getCSBFilePath() override;
    void extractElementsFromCSB() override;
    void setInAndOutPositions() override;
    AnimationCSBSpecs getSlideInOutAnimPaths() override;
    void onSlideInComplete() override;
    void onSlideOutComplete() override;

    // Returns the cards of the current deal, in the order of the grid.
    const std::vector<CardSprite*>& cards() const { return tableCardSprites; }

private:
    // Dealing
    void startPlaying();
    void showCardsOnTable();
    void intializeTableCards();
    void addCard(size_t index);
    void turnDown(const engine::RefPtr<CardSprite>& card, bool isLast);
    void showWaitPanelAnim();
    void removeWaitPanelAnim();
    void cleanTableAndUserCards();

    // Picking a hand, and its score
    void onCardTapped(CardSprite* card);
    void handleCardSelection(CardSprite* card);
    void finalizeHand();
    void highlightHandStrength(const std::string& hand);
    void runScoreAnimation(const std::shared_ptr<VADHandClass>& scoreHand, int64_t points);
    void showScore(const std::shared_ptr<VADHandClass>& scoreHand, int64_t points);
    void updateScoreText(int64_t points);

    // The clock, popups and the end of the game
    int64_t secondsLeft() const;
    void onTimeUp();
    void stopTicking();
    void endIfOver();
    void showInfoPopup();
    void showQuitPoup();
    void showGameOverPopup();

    int32_t gridColumns = 6;
    int32_t gridRows = 4;
    // Seconds until the next hint that reminds the player to select cards.
    float hintCountdown = 0;
    bool hintsActive = false;
    bool tickingStarted = false;
    uint32_t tickSoundId = 0;
    // True while cards are dealt or turned. Taps are ignored then.
    bool tableBusy = false;
    // True while a popup covers the game. The result waits until it closes. Stays true once the result is shown.
    bool overlayOpen = false;
    bool waitPanelShown = false;
    std::vector<CardSprite*> tableCardSprites;
    VADHandClass::CardSet tableCards;
    VADHandClass userHand;
    engine::Node* cardsPanel = nullptr;
    engine::Node* handStrengthPanel = nullptr;
    engine::Node* startPanel = nullptr;
    engine::Button* startButton = nullptr;
    engine::Button* infoButton = nullptr;
    ZvTimerControllerNode* gameTimer = nullptr;
    ScopedConnection touchConnection;
    CardFaces cardFaces;
};
