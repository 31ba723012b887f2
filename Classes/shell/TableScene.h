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

// What the scene manager knows of a table: its layers, which the scene owns, and the controller that connects them to
// the game server. TableSceneOf puts one together for a game.
class TableScene {
public:
    using Maker = std::function<std::unique_ptr<TableScene>()>;
    // Null for a game that has no tables. A test may bring a game of its own.
    static Maker* makerFor(EGameId game);

    virtual ~TableScene() = default;
    virtual void addLayersTo(ZvScene& scene) = 0;
    virtual void connect() = 0;
    // Layers and threads may hold the controller for a while after that.
    virtual void leave() = 0;
    virtual void comeToForeground() = 0;

    std::shared_ptr<GameManager> gameManager;
    CardLayer* cardLayer = nullptr;
    ConnectionStatusLayer* connectionStatusLayer = nullptr;
    CommonHUDLayer* commonHUDLayer = nullptr;
    BaseHUDLayer* gameHUDLayer = nullptr;
};
