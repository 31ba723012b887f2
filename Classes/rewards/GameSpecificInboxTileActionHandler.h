#pragma once

#include "Classes/rewards/InboxTileActionHandler.h"

// Handles the inbox messages of this game, which open its sales, shop and popups.
class GameSpecificInboxTileActionHandler : public InboxTileActionHandler {
public:
    // Creates the handler and installs it with setInstance().
    static std::shared_ptr<GameSpecificInboxTileActionHandler> createInstance();

    // Returns whether the inbox shows the message. Collected gifts are still shown.
    bool canShowTile(const Tile& tile) override;
    void onTileButtonClick(const Tile& tile) override;
};
