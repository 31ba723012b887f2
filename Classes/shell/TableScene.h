#pragma once

#include <functional>
#include <memory>

class BaseHUDLayer;
class CardLayer;
class CommonHUDLayer;
class ConnectionStatusLayer;
class GameManager;
class ZvScene;
enum class EGameId : int32_t;

// A table's layers, which the scene owns, and the controller that connects them to the game server. TableSceneOf
// implements this for each game.
class TableScene {
public:
    using Maker = std::function<std::unique_ptr<TableScene>()>;
    // Returns a pointer to the function that creates a game's table, or null if the game has no tables. Tests may
    // replace the function.
    static Maker* makerFor(EGameId game);

    virtual ~TableScene() = default;
    virtual void addLayersTo(ZvScene& scene) = 0;
    virtual void connect() = 0;
    // Leaves the table. Layers and threads may keep the controller alive for a while after this.
    virtual void leave() = 0;
    virtual void comeToForeground() = 0;

    std::shared_ptr<GameManager> gameManager;
    CardLayer* cardLayer = nullptr;
    ConnectionStatusLayer* connectionStatusLayer = nullptr;
    CommonHUDLayer* commonHUDLayer = nullptr;
    BaseHUDLayer* gameHUDLayer = nullptr;
};
