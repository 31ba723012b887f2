#pragma once

#include "Classes/cards/VADHandClass.h"
#include "Classes/meta_game/CardFaces.h"
#include "app_core/ui_core/SlideInPopup.h"
#include "app_core/wallet/GenericPrize.h"

class ZvTimerControllerNode;
namespace engine {
class LoadingBar;
}

// A game of Match Cards: a grid of cards that lie face down, two of each rank. The player turns two at a time; a pair
// goes and pays, two others turn back. The seconds that are left after the last pair decide what the game is worth.
class MatchCardsMiniGamePopup : public SlideInPopup {
public:
    // What a card does, and what comes after it. The deferred ones wait until another card has come to rest.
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

    // Nothing happens when the game isn't configured so that it can be played.
    static void startGame();
    static bool isFirstTimeUser();
    static void updateFUERelatedFutureEvent();
    static engine::RefPtr<MatchCardsMiniGamePopup> create();

    // Pairs of equal rank in random order; nothing for an odd number.
    static Cards dealPairs(int64_t count);
    // Whatever the suits.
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
    // A card that the player has turned. It gets a new one each time.
    struct SelectedCard {
        engine::Node* cardNode = nullptr;
        int32_t cardId = -1;
        ECardAnimType animType = ECardAnimType::MOVE_TO_FRONT;
        ECardAnimType nextAnimType = ECardAnimType::AWAIT_RESULT;
        // Lies face down again, and may be turned.
        bool settled = false;
    };
    using CardPtr = std::shared_ptr<SelectedCard>;
    // The second one is missing while only one lies open.
    using Pair = std::pair<CardPtr, CardPtr>;
    struct ProgressMarker {
        int64_t seconds;
        engine::Node* time;
        // None at the end of the bar.
        engine::Node* trophy;
    };

    // The scene.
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

    // The game.
    void onCardTapped(engine::Node* node, int32_t cardId);
    void handlePreviousOpenPair();
    void processMatchingLogic();
    void updateRewardPanel();
    void runAnimationOnCard(const CardPtr& card);
    void runAnimationOnCard(const CardPtr& card, ECardAnimType now, ECardAnimType next);
    void onCardRested(const CardPtr& card);
    bool turnLastPair(const CardPtr& card);
    bool runPending(ECardAnimType pending, ECardAnimType next);

    // The ways out.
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
    // The start button is there.
    bool readyToStart = false;
    // Holds the result back, and in the end for good.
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
