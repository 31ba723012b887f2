#pragma once

#include "Classes/ring_feature/SitNGoAndChaadarCollectableDataManager.h"
#include "app_core/events/Signal.h"
#include "app_core/ui_core/SlideInPopup.h"

#include <cstdint>

enum class ECurrency : int32_t;
enum class EGameId : int32_t;

// Shows the result of a tournament, with the player's place, prize and crowns, and lets them play again. Doesn't pay
// anything: the table's ledger has done that already.
class SitNGoAndChaadarGameOverPopup : public SlideInPopup {
public:
    // Returns null if no tournament is selected.
    static engine::RefPtr<SitNGoAndChaadarGameOverPopup> show(EGameId game, int64_t buyIn, int rank, int64_t chipsWon,
                                                              int64_t gemsWon);
    static engine::RefPtr<SitNGoAndChaadarGameOverPopup> create(EGameId game, int64_t buyIn, int rank, int64_t chipsWon,
                                                                int64_t gemsWon);
    // Simulate a first place, for testers.
    static void testSitngoEvent();
    static void testSitngo();
    static void testChaadar();

    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    std::string getCSBFilePath() override;
    AnimationCSBSpecs getSlideInOutAnimPaths() override;
    void extractElementsFromCSB() override;
    void setInAndOutPositions() override;
    void onEventFrameInAnimation(const std::string& event) override;

protected:
    void dropCallbacks() override;
    virtual bool init(EGameId tournamentGame, int64_t entry, int finalRank, int64_t chips, int64_t gems);

private:
    using SlideInPopup::init;

    bool shouldAnimateCrownChange() const;
    bool coinPurchaseRequired() const;
    bool gemsPurchaseRequired() const;
    void updateUI();
    void updateEventUI();
    void updateCollectableUI();
    void updateProgressBar(bool animated);
    void updateLowMoneyWarningText();
    void playAgain();
    void goToLobby();

    EGameId game{};
    int64_t buyIn = 0;
    int rank = 0;
    int64_t chipsWon = 0;
    int64_t gemsWon = 0;
    bool isWinner = false;
    bool isEventGame = false;
    SitNGoAndChaadarCollectableDataManager::GameOverRewards rewards;
    engine::Button* playAgainButton = nullptr;
    ScopedConnection balanceConnection;
};
