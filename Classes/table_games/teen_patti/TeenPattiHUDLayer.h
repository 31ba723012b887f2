#pragma once

#include "Classes/cards/VadBetActionClass.h"
#include "Classes/table/GameHUDLayer.h"

class TeenPattiGameState;
class TeenPattiHand;
namespace zvui {
class GenericTwoButtonPopupV2;
}

// What a Teen Patti player can do and needs to know: look at his cards, pay, pack, ask for a side show and answer one,
// call the show; what is special about the table, and how to get new chips.
class TeenPattiHUDLayer : public GameHUDLayer {
public:
    using ActionType = VadBetActionClass::ActionType;

    static engine::RefPtr<TeenPattiHUDLayer> create() { return engine::makeAndInit<TeenPattiHUDLayer>(); }

    bool init() override;
    void update(float dt) override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    void initSignalConnections() override;
    bool isOwnTurn() const override;
    // Brings all that lies outside to the table.
    void checkAndShowBuyIn() override;
    void setupGameLikeButton() override;
    // Puts the phrases on the chat buttons that fit how the round ended for the player.
    virtual void refreshChats();

    TeenPattiHUDLayer();

protected:
    ~TeenPattiHUDLayer() override;

private:
    // The table as it shows. The hand is missing while the player waits for a seat.
    struct Table {
        std::shared_ptr<TeenPattiGameState> state;
        std::shared_ptr<TeenPattiHand> own;

        bool isOwnTurn() const;
        // What a player who has seen his cards pays in a turn.
        int64_t chaal() const;
    };
    Table lookAtTable() const;
    // This state is the first of its phase.
    bool hasJustEntered(int32_t phase) const;

    void initBettingMenu();
    void refreshBettingMenu();
    void showSeenButtons(const Table& now);
    void showBlindButtons(const Table& now);
    void showPrice(engine::Button* button, const char* caption, int64_t amount, bool canDouble);
    void sendBet(const Table& now, int64_t amount, ActionType action);

    // Popups and chips (TeenPattiHUDLayerPopups.cpp).
    void checkAndShowSideShowPopup();
    void sideShowPopupCallback(engine::Widget* button);
    void checkAndShowLowMoneyWarning();
    void showLowMoneyPopup();
    void checkAndShowGameVariationInfoPopup();
    void showInfoPopup2(bool firstAnimation, bool withSound);
    void showLimits();
    void onChipBuyClick();
    void buyChipsInBetween(int64_t chosen);

    engine::Node* bettingMenuContainer = nullptr;
    engine::Button* blindButton = nullptr;
    engine::Button* chaalButton = nullptr;
    engine::Button* packButton = nullptr;
    engine::Button* sideShowButton = nullptr;
    engine::Button* showButton = nullptr;
    engine::Button* plusButton = nullptr;
    engine::Button* minusButton = nullptr;
    engine::Button* seeButton = nullptr;
    engine::Button* chipBuyButton = nullptr;
    engine::Node* lowMoneySign = nullptr;

    // The next blind or chaal pays twice the price. Ends with the turn.
    bool isDoubleSelected = false;
    // Once at each table.
    bool isLowMoneyArrowAdded = false;
    bool isVariationInfoShown = false;
    bool isLowMoneyPopupShown = false;
    bool areChipsOffered = false;
    bool hasGivenUp = false;

    // Until the room has its answer.
    engine::RefPtr<zvui::GenericTwoButtonPopupV2> sideShowQuestion;
    // How the server knew the player then.
    std::shared_ptr<ClientInfo> recordAtQuestion;
    engine::RefPtr<zvui::GenericTwoButtonPopupV2> lowMoneyPopup;

    ScopedConnection infoConnection;
    ScopedConnection rankingConnection;
};
