#pragma once

#include "app_core/ui_core/ZvLayer.h"
#include "engine/widgets/TableView.h"

#include <deque>
#include <memory>
#include <string>
#include <vector>

class ClientInfo;
class GameManager;
class VADClientListClass;
namespace engine {
class ColorLayer;
}

// Announces who joins and leaves the table. VIP members arrive in a car. Also dims the table until the first game
// state.
class ConnectionStatusLayer : public ZvLayer, public engine::TableSource, public engine::TableDelegate {
public:
    using ClientPtr = std::shared_ptr<ClientInfo>;
    using ClientListPtr = std::shared_ptr<const VADClientListClass>;

    static engine::RefPtr<ConnectionStatusLayer> create() { return engine::makeAndInit<ConnectionStatusLayer>(); }

    bool init() override;
    void onEnter() override;
    void onExit() override;
    void update(float dt) override;

    void setGameManager(const std::shared_ptr<GameManager>& manager) { gameManager = manager; }
    void ClientListFromServer(const ClientListPtr& list);
    void serverSocketTimeout() { refreshPending = true; }
    void gameStateFromServer() { refreshPending = true; }

    // Returns the clients of the first list that aren't in the second.
    static std::vector<ClientPtr> getExtraClients(const VADClientListClass& list, const VADClientListClass& other);
    // Position (0, 0) stands for the default position.
    void addJoinLeaveToast(const std::string& text, float duration, float delay, engine::Vec2 position);
    void showVIPCarAnimation(const ClientPtr& client);
    // Shows the profile of a new player at the top. Currently unused: a caller would take the players from
    // enterAnimationQueue.
    void showProfileEnterAnimation(const ClientPtr& client);

    // The functions with "table" in their names provide the cells of the player list, which is currently hidden.
    engine::Size tableCellSizeForIndex(engine::TableView* table, int index) override;
    engine::RefPtr<engine::TableCell> tableCellAtIndex(engine::TableView* table, int index) override;
    int numberOfCellsInTableView(engine::TableView* table) override;
    void tableCellTouched(engine::TableView* table, engine::TableCell* cell) override;

    ConnectionStatusLayer();

protected:
    ~ConnectionStatusLayer() override;

private:
    void refresh();
    void showLeaveJoinMessage();
    void tellOfMissingFriend();
    // Returns the announcement of players who have joined or left, or an empty text if there is none.
    std::string getJoinLeaveText(const std::vector<ClientPtr>& joined);

    bool refreshPending = false;
    bool ownVipCarShown = false;
    // True once tellOfMissingFriend() has checked whether the friend whom the player wanted to join is still here.
    bool friendLookedFor = false;
    // The players at the table before and after the last change. Neither list is ever null.
    ClientListPtr previousClientList;
    ClientListPtr currentClientList;
    std::shared_ptr<GameManager> gameManager;
    engine::ColorLayer* blackTint = nullptr;
    // Each player is announced by name only once. Players without an account are stored with their negated client id.
    std::vector<int64_t> announcedUserIds;
    std::deque<ClientPtr> enterAnimationQueue;
    engine::TableView* playerListView = nullptr;
};
