#pragma once

#include "Classes/cards/VadBetActionClass.h"
#include "Classes/table/GameHUDLayer.h"
#include "Classes/table_games/poker/LastHand.h"

class ForwardBoxes;
class HandStrengthMeter;
class RaisePanel;

// The controls of a poker player and what they need to know, at cash tables and in tournaments.
//
// This class has the buttons for the player's turn, and the messages about the stakes and the end of a hand. Each other
// part is a class of its own, and owns its nodes and state.
class PokerHUDLayer : public GameHUDLayer {
public:
    using ActionType = VadBetActionClass::ActionType;

    static engine::RefPtr<PokerHUDLayer> create() { return engine::makeAndInit<PokerHUDLayer>(); }

    bool init() override;
    void update(float dt) override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    // The back key closes the panel for raises first.
    void onKeyReleased(int key, engine::KeyEvent* event) override;

    void initSignalConnections() override;
    void setupGameLikeButton() override;
    bool isOwnTurn() const override;
    // Puts phrases on the chat buttons that match how the hand ended for the player.
    virtual void refreshChats();

    PokerHUDLayer();

protected:
    ~PokerHUDLayer() override;

private:
    struct View : GameHUDLayer::View {
        bool isOwnTurn() const;
        // Returns how much the player has to add to match the current bet of this betting round.
        int64_t toCall() const;
    };
    View look() const { return {GameHUDLayer::look()}; }

    void showStakes();
    void checkAndShowStakesInfo();
    void checkAndShowBlindChangeMsg();
    void refreshHandStrength();

    // The betting menu (PokerHUDLayerBetting.cpp)

    void initBettingMenu();
    void refreshBettingMenu();
    void slideMenuIn();
    void showTurnButtons(const View& now);
    void sendBet(const View& now, int64_t amount, ActionType action);
    void sendForwardChoice(ActionType action);

    engine::Node* bettingMenuNode = nullptr;
    engine::Button* foldButton = nullptr;
    engine::Button* checkButton = nullptr;
    engine::Button* raiseButton = nullptr;
    engine::Button* callButton = nullptr;
    engine::Button* confirmButton = nullptr;
    engine::Button* allInButton = nullptr;
    // The start of the turn for which the menu was last opened.
    int64_t menuTurnStart = 0;

    std::unique_ptr<RaisePanel> raisePanel;
    std::unique_ptr<ForwardBoxes> forwardBoxes;
    std::unique_ptr<HandStrengthMeter> strengthMeter;
    LastHand lastHand;

    bool stakesInfoShown = false;
    int64_t lastSmallBlind = -1;

    ScopedConnection infoConnection;
    ScopedConnection rankingConnection;
    ScopedConnection historyConnection;
    ScopedConnection userActionConnection;
    ScopedConnection openCardsConnection;
    ScopedConnection bookingConnection;
};
