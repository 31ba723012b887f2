#pragma once

#include "Classes/cards/VadBetActionClass.h"
#include "Classes/table/GameHUDLayer.h"

class TeenPattiGameState;
class TeenPattiHand;
namespace zvui {
class GenericTwoButtonPopupV2;
}

// The controls of a Teen Patti player: look at the cards, pay, pack (fold), ask another player to compare cards (a side
// show) or answer such a request, and end the round by showing the cards (the show). Also explains the special rules of
// the table, and offers new chips.
class TeenPattiHUDLayer : public GameHUDLayer {
public:
    using ActionType = VadBetActionClass::ActionType;

    static engine::RefPtr<TeenPattiHUDLayer> create() { return engine::makeAndInit<TeenPattiHUDLayer>(); }

    bool init() override;
    void update(float dt) override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    void initSignalConnections() override;
    bool isOwnTurn() const override;
    // If the player has lost their chips at the table, brings all their other chips there. If they have none, offers
    // some for sale.
    void checkAndShowBuyIn() override;
    void setupGameLikeButton() override;
    // Puts phrases on the chat buttons that match how the round ended for the player.
    virtual void refreshChats();

    TeenPattiHUDLayer();

protected:
    ~TeenPattiHUDLayer() override;

private:
    // The table as it's displayed. `own` is null while the player waits for a seat.
    struct Table {
        std::shared_ptr<TeenPattiGameState> state;
        std::shared_ptr<TeenPattiHand> own;

        bool isOwnTurn() const;
        // Returns the chaal: what a player who has seen their cards pays in a turn.
        int64_t chaal() const;
    };
    Table lookAtTable() const;
    // Returns whether the current state is the first one of this phase.
    bool hasJustEntered(int32_t phase) const;

    void initBettingMenu();
    void refreshBettingMenu();
    void showSeenButtons(const Table& now);
    void showBlindButtons(const Table& now);
    void showPrice(engine::Button* button, const char* caption, int64_t amount, bool canDouble);
    void sendBet(const Table& now, int64_t amount, ActionType action);

    // Popups and chips (TeenPattiHUDLayerPopups.cpp)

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

    // If set, the player's next bet (blind or chaal) is doubled. Reset at the end of the turn.
    bool isDoubleSelected = false;
    // What has been shown or offered at this table.
    bool isLowMoneyArrowAdded = false;
    bool isVariationInfoShown = false;
    bool isLowMoneyPopupShown = false;
    bool areChipsOffered = false;
    // True once the player leaves because they have no chips and bought none.
    bool hasGivenUp = false;

    // Asks whether the player accepts a side show. Open until the room has an answer.
    engine::RefPtr<zvui::GenericTwoButtonPopupV2> sideShowQuestion;
    // The player's record from the server when they were asked about the side show. After a reconnect the server sends
    // a new one, and the question is repeated.
    std::shared_ptr<ClientInfo> recordAtQuestion;
    engine::RefPtr<zvui::GenericTwoButtonPopupV2> lowMoneyPopup;

    ScopedConnection infoConnection;
    ScopedConnection rankingConnection;
};
