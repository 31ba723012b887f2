#pragma once

#include <memory>

// Knows what this game's messages in the inbox do.
class GameSpecificInboxTileActionHandler {
public:
    // Installs it.
    static std::shared_ptr<GameSpecificInboxTileActionHandler> createInstance();
};
