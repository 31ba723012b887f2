#pragma once

#include "app_core/events/Signal.h"
#include "app_core/ui_core/ZvLayer.h"

#include <memory>
#include <string>
#include <vector>

class ClientInfo;
class GameManager;
class GenericPrize;
class Popup;
class ShopMainPopup;
namespace engine {
class Button;
}

// Base class of the two HUDs over a table: CommonHUDLayer, which is the same for all games, and the game's own.
class BaseHUDLayer : public ZvLayer {
public:
    bool init() override;
    void onEnter() override;
    void onExit() override;
    // Resets hasNewGameState, so derived classes must call it at the end of their update().
    void update(float dt) override;

    // Listens for purchases of chips and VIP memberships. The HUD of a game calls it if it needs that.
    virtual void initSignalConnections();
    virtual void setGameManager(const std::shared_ptr<GameManager>& manager);
    // Called after the player has bought chips, so that they can take some to the table.
    virtual void checkAndShowBuyIn() {}
    // Called when the server reports that the player is out of chips.
    virtual void onBankruptcyNotice();
    virtual void onClickOkOnBankruptPopup(engine::Widget* sender);
    // Called when a tournament is over for the player. The parameters are their place, the prize and an unused number.
    virtual void onRoomRankingMsgFromServer(int, int64_t, int) {}
    // Fills likeTargets at the end of a round and slides in the like button.
    virtual void setupGameLikeButton() {}

    // Returns whether the player has to act now. Override it if that also depends on the phase.
    virtual bool isOwnTurn() const;

    void gameStateFromServer() { hasNewGameState = true; }

    // Opens the shop. Closing it leads to the lobby, unless returnToLobbyOnPurchaseClose is false.
    ShopMainPopup* showPurchasePopup();
    // Offers the smallest pack that covers the missing amount. Returns null if there is none.
    Popup* showAdapativePurchasePopup(const std::shared_ptr<GenericPrize>& need);

    // Adds buttons with chat phrases at the right edge, stacked upwards from y, and the like button next to the lowest.
    // All are hidden at first. Multiple columns are filled from right to left.
    void addChatShortCuts(int count, int y, int columns = 1);
    void slideInChats();
    void slideInLikeButton();
    void slideOutChats();
    void slideOutLikeButton();

    BaseHUDLayer();

protected:
    // Seconds until a waiting sign appears. Most tables are found sooner, and the sign would only flash.
    static constexpr float signDelay = 1.5f;

    ~BaseHUDLayer() override;

    bool hasNewGameState = false;
    // Players who get a like from the like button.
    std::vector<std::shared_ptr<ClientInfo>> likeTargets;
    // The popups that this HUD opened last.
    engine::RefPtr<ShopMainPopup> shopPopup;
    engine::RefPtr<Popup> adaptivePurchasePopup;
    bool returnToLobbyOnPurchaseClose = true;
    std::shared_ptr<GameManager> gameManager;
    std::vector<engine::Button*> chatShortcutButtons;
    // The phrase that each button sends. It's a translation key, so other players read it in their own language.
    std::vector<std::string> shortcutPhrases;
    engine::Button* likeButton = nullptr;
    // X positions of the phrase buttons when they are shown and hidden.
    float shortcutInX = 0;
    float shortcutOutX = 0;

private:
    void endTalkAboutResult();
    // Returns the x position of a phrase button when it's shown.
    float shortcutColumnX(int index) const;

    // Makes closing the popup lead to the lobby, unless returnToLobbyOnPurchaseClose is false.
    void leaveWithPopup(Popup& popup);
    void onChatClick(engine::Widget* sender, engine::ETouchPhase phase);
    void onClickLikeButton(engine::Widget* sender, engine::ETouchPhase phase);
    engine::Button* addShortcutButton(const std::string& title, float titleSize, engine::Size size,
                                      engine::Vec2 position);
    void slideIn(engine::Button* button, size_t row, float x);
    void slideOut(engine::Button* button);

    bool resultSeen = false;
    int shortcutRows = 1;
    int shortcutColumns = 1;
    ScopedConnection currencyBalanceConnection;
    ScopedConnection vipGainedConnection;
};
