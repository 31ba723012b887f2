#pragma once

#include <memory>

class InboxFeatureTileSpec;

// Decides which messages of the inbox the player sees, and what their buttons do. This one knows what holds for every
// game; a game installs its own.
class InboxTileActionHandler {
public:
    using Tile = std::shared_ptr<InboxFeatureTileSpec>;

    virtual ~InboxTileActionHandler() = default;
    virtual bool canShowTile(const Tile& tile);
    virtual void onTileButtonClick(const Tile& tile);

    // Null before one was installed.
    static std::shared_ptr<InboxTileActionHandler> getInstance();
    static void setInstance(std::shared_ptr<InboxTileActionHandler> handler);
};
