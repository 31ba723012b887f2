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

// Who comes and who leaves the table, in short messages; VIP members drive up in a car. Until the first game state is
// there it dims the table.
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

    // Who of the first list is not in the second.
    static std::vector<ClientPtr> getExtraClients(const VADClientListClass& list, const VADClientListClass& other);
    // (0, 0) is the usual place.
    void addJoinLeaveToast(const std::string& text, float duration, float delay, engine::Vec2 position);
    void showVIPCarAnimation(const ClientPtr& client);
    // A newcomer's profile comes in at the top. Nobody asks for it yet: whoever does takes players from the queue
    // below.
    void showProfileEnterAnimation(const ClientPtr& client);

    // The list of players, which is hidden.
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
    // Empty when nothing is worth saying.
    std::string getJoinLeaveText(const std::vector<ClientPtr>& joined);

    bool refreshPending = false;
    bool ownVipCarShown = false;
    bool friendLookedFor = false;
    // Never null.
    ClientListPtr previousClientList;
    ClientListPtr currentClientList;
    std::shared_ptr<GameManager> gameManager;
    engine::ColorLayer* blackTint = nullptr;
    // Players are announced by name once. Those without an account are known by their client id, negated.
    std::vector<int64_t> announcedUserIds;
    std::deque<ClientPtr> enterAnimationQueue;
    engine::TableView* playerListView = nullptr;
};
