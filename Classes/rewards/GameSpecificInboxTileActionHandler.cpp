#include "Classes/rewards/GameSpecificInboxTileActionHandler.h"

// The inbox is missing: there are no messages.

std::shared_ptr<GameSpecificInboxTileActionHandler> GameSpecificInboxTileActionHandler::createInstance() {
    return nullptr;
}
