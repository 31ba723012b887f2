#pragma once

#include "engine/core/RefPtr.h"

#include <functional>
#include <memory>

class BaseHUDLayer;
class CardLayer;
class CommonHUDLayer;
class ConnectionStatusLayer;
class GameManager;
class ScoreBoardLayer;
enum class EGameId : int32_t;

// What a game brings to its tables. Without one of the three it is not built yet, and has no tables.
struct TableMaker {
    std::function<engine::RefPtr<CardLayer>()> makeCardLayer;
    std::function<engine::RefPtr<BaseHUDLayer>()> makeHUDLayer;
    std::function<std::shared_ptr<GameManager>(CardLayer*, ConnectionStatusLayer*, ScoreBoardLayer*, CommonHUDLayer*,
                                               BaseHUDLayer*)>
        makeGameManager;

    // Null for a game that is not played at tables. Tests may bring a game of their own.
    static TableMaker* find(EGameId game);
    bool isComplete() const { return makeCardLayer && makeHUDLayer && makeGameManager; }
};
