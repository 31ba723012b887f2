#pragma once

#include <memory>

class InboxFeatureTileSpec;

// Decides which inbox messages the player sees, and what their buttons do. This class has the rules for every game. A
// game derives its own handler and installs it.
class InboxTileActionHandler {
public:
    using Tile = std::shared_ptr<InboxFeatureTileSpec>;

    virtual ~InboxTileActionHandler() = default;
    virtual bool canShowTile(const Tile& tile);
    virtual void onTileButtonClick(const Tile& tile);

    // Returns null until a handler is installed.
    static std::shared_ptr<InboxTileActionHandler> getInstance();
    static void setInstance(std::shared_ptr<InboxTileActionHandler> handler);
};
