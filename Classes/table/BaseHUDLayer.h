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

// The buttons over a table. One HUD is the same for all games, the other is the game's own; both derive from this.
class BaseHUDLayer : public ZvLayer {
public:
    bool init() override;
    void onEnter() override;
    void onExit() override;
    // Derived classes call it at the end of theirs: the new state counts as seen after that.
    void update(float dt) override;

    // Hears chips and memberships being bought. A game's HUD calls it in its init when it needs that.
    virtual void initSignalConnections();
    virtual void setGameManager(const std::shared_ptr<GameManager>& manager);
    // The player has bought chips: he may want to take some to the table.
    virtual void checkAndShowBuyIn() {}
    // The server says that the player is out of chips.
    virtual void onBankruptcyNotice();
    virtual void onClickOkOnBankruptPopup(engine::Widget* sender);
    // The player's game is over: his place, what he won, and a number that nobody uses.
    virtual void onRoomRankingMsgFromServer(int, int64_t, int) {}
    // Fills likeTargets at the end of a round and lets the button slide in.
    virtual void setupGameLikeButton() {}

    // Whether the player has to act now. A game whose turns have phases says which.
    virtual bool isOwnTurn() const;

    void gameStateFromServer() { hasNewGameState = true; }

    // Closing the shop leads to the lobby, unless the game's HUD says otherwise.
    ShopMainPopup* showPurchasePopup();
    // The smallest pack that makes up for the lack. Null when there is nothing to offer.
    Popup* showAdapativePurchasePopup(const std::shared_ptr<GenericPrize>& need);

    // Phrases to tap, stacked upwards from y at the right edge, and the like button beside the lowest. All start
    // hidden. In several columns the rightmost is filled first.
    void addChatShortCuts(int count, int y, int columns = 1);
    void slideInChats();
    void slideInLikeButton();
    void slideOutChats();
    void slideOutLikeButton();

    BaseHUDLayer();

protected:
    // Most tables are found sooner than this, in seconds: a sign that the player waits would only flash.
    static constexpr float signDelay = 1.5f;

    ~BaseHUDLayer() override;

    bool hasNewGameState = false;
    // Whom the like button likes.
    std::vector<std::shared_ptr<ClientInfo>> likeTargets;
    // The last ones that were opened here.
    engine::RefPtr<ShopMainPopup> shopPopup;
    engine::RefPtr<Popup> adaptivePurchasePopup;
    bool returnToLobbyOnPurchaseClose = true;
    std::shared_ptr<GameManager> gameManager;
    std::vector<engine::Button*> chatShortcutButtons;
    // What is sent for each: the others read it in their own languages.
    std::vector<std::string> shortcutPhrases;
    engine::Button* likeButton = nullptr;
    // Where the shortcuts stand when they show, and when they don't.
    float shortcutInX = 0;
    float shortcutOutX = 0;

private:
    void endTalkAboutResult();
    // Where the phrase stands when it shows.
    float shortcutColumnX(int index) const;

    // Closing the popup leads to the lobby.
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
