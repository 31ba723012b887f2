#pragma once

#include "app_core/ui_core/ZvLayer.h"

#include <memory>

class GameManager;
class VADClientListClass;

// Receives everything that happens at the table, but doesn't show anything yet.
class ScoreBoardLayer : public ZvLayer {
public:
    static engine::RefPtr<ScoreBoardLayer> create() { return engine::makeAndInit<ScoreBoardLayer>(); }

    void setGameManager(const std::shared_ptr<GameManager>& manager) { gameManager = manager; }
    void gameStateFromServer() {}
    void ClientListFromServer(const std::shared_ptr<const VADClientListClass>&) { clientListPending = true; }

    void visit() override;

private:
    std::shared_ptr<GameManager> gameManager;
    // True from the arrival of a new client list until the next frame is drawn.
    bool clientListPending = false;
};
