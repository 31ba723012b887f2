#pragma once

#include "Classes/rewards/InboxTileActionHandler.h"

// Knows what this game's messages in the inbox do: they lead to its sales, its shop and its popups.
class GameSpecificInboxTileActionHandler : public InboxTileActionHandler {
public:
    // Installs it.
    static std::shared_ptr<GameSpecificInboxTileActionHandler> createInstance();

    // Collected gifts stay listed.
    bool canShowTile(const Tile& tile) override;
    void onTileButtonClick(const Tile& tile) override;
};
