#pragma once

#include "Classes/cards/VADHandClass.h"
#include "Classes/meta_game/CardFaces.h"
#include "app_core/ui_core/SlideInPopup.h"
#include "app_core/wallet/GenericPrize.h"

class ZvTimerControllerNode;
namespace engine {
class LoadingBar;
}

// A game of Match Cards. Pairs of equal rank lie face down in a grid, and the player turns two cards at a time. A pair
// is removed and earns a prize, other cards are turned back. The trophy points depend on the seconds left after the
// last pair.
class MatchCardsMiniGamePopup : public SlideInPopup {
public:
    // The animations of a card, and its states between them. Deferred ones wait until another card's animation has
    // ended.
    enum class ECardAnimType : int32_t {
        NO_ANIM = 0,
        AWAIT_RESULT = 1,
        MOVE_TO_FRONT = 2,
        MOVE_TO_BACK = 3,
        MOVE_TO_BACK_DEFERRED = 4,
        CARD_DISAPPEAR = 5,
        REMOVED = 6,
    };
    using Cards = VADHandClass::CardSet;

    // Does nothing if the game isn't configured correctly.
    static void startGame();
    static bool isFirstTimeUser();
    static void updateFUERelatedFutureEvent();
    static engine::RefPtr<MatchCardsMiniGamePopup> create();

    // Returns pairs of equal rank in random order, or no cards if the number is odd.
    static Cards dealPairs(int64_t count);
    // Compares only the ranks.
    static bool isAMatchingPair(int32_t cardId1, int32_t cardId2);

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

    bool areAllPairsMatched() const;
    const Cards& cards() const { return tableCards; }

private:
    // A card that the player has turned. Each time it's turned, a new object is created.
    struct SelectedCard {
        engine::Node* cardNode = nullptr;
        int32_t cardId = -1;
        ECardAnimType animType = ECardAnimType::MOVE_TO_FRONT;
        ECardAnimType nextAnimType = ECardAnimType::AWAIT_RESULT;
        // True once the card is face down again and can be turned.
        bool settled = false;
    };
    using CardPtr = std::shared_ptr<SelectedCard>;
    // The second card is null until it's turned.
    using Pair = std::pair<CardPtr, CardPtr>;
    struct ProgressMarker {
        int64_t seconds;
        engine::Node* time;
        // The trophy icon next to this marker on the progress bar, or null for the marker at the end of the bar.
        engine::Node* trophy;
    };

    // The scene
    void addProgressBar();
    void addProgressMarker(int64_t seconds, const engine::Widget& time, const engine::Widget* trophy);
    void addInfoPanel();
    void updateTimerlabel();
    void addCards();
    engine::RefPtr<engine::Node> createCard(int32_t cardId) const;
    void onCardsDealt();
    void showStartPanel();
    void startPlaying();
    void updateProgressBarPanel();

    // Turning and matching cards
    void onCardTapped(engine::Node* node, int32_t cardId);
    void handlePreviousOpenPair();
    void processMatchingLogic();
    void updateRewardPanel();
    void runAnimationOnCard(const CardPtr& card);
    void runAnimationOnCard(const CardPtr& card, ECardAnimType now, ECardAnimType next);
    void onCardRested(const CardPtr& card);
    bool turnLastPair(const CardPtr& card);
    bool runPending(ECardAnimType pending, ECardAnimType next);

    // Popups and the end of the game
    void endIfOver();
    void showGameOverPopup(int64_t secondsLeft);
    void showResult(engine::Node* popup, int64_t points, bool isTimeUp) const;
    void showInfoPopup();
    void showQuitPoup();
    void stopAlarm();

    int64_t gridColumns = 0;
    int64_t gridRows = 0;
    int64_t gameTimeSecs = 0;
    GenericPrize::Prizes wonPrizes;
    std::vector<Pair> openPairs;
    Cards tableCards;
    size_t numOfMatchedCards = 0;
    bool gameRunning = false;
    // True once the start button is shown.
    bool readyToStart = false;
    // True while a popup covers the game. The result waits until it closes. Stays true once the result is shown.
    bool overlayOpen = false;
    bool firstTimeUser = false;
    engine::Node* cardsPanel = nullptr;
    engine::Node* progressPanel = nullptr;
    engine::Button* infoButton = nullptr;
    engine::Button* startButton = nullptr;
    std::vector<ProgressMarker> progressMarkers;
    ZvTimerControllerNode* gameTimer = nullptr;
    engine::LoadingBar* progressBar = nullptr;
    uint32_t alarmId = 0;
    CardFaces cardFaces;
};
