#pragma once

#include "engine/core/RefPtr.h"

#include <cstdint>
#include <functional>

class SagaMapLocationInfo;
class UserSagaMapLocationInfo;
namespace engine {
class Node;
}

// Shows the world tour in other screens.
class SagaMapUIUtils {
public:
    // Updates the tour's tile in the lobby, which shows the event that the player can take part in.
    static void updateUIOnDashboardTile(engine::Node* tile);
    // Asks for the buy-in at a location's table. Set the game with BaseSceneManager::setContextVariables() first.
    static void showBuyInPopup(const SagaMapLocationInfo& location, const UserSagaMapLocationInfo& userLocation);
    // Returns whether this is the player's current location on the path, or the location of their current event.
    static bool isPlayersLocation(int64_t locationId);
    // Replaces all usual travel point icons below `root` with the location's own.
    static void replaceTravelPointIconRecursive(engine::Node* root, int64_t locationId);
    // Introduces the tour once it's available to the player. The popup shows the tile that `createTile` returns, so
    // that players recognise it in the lobby. It may return null.
    static void checkAndShowSagaMapIntroPopup(const std::function<engine::RefPtr<engine::Node>()>& createTile);
    // Explains the tour, page by page, to players who open it for the first time.
    static void showFUEPopup();
};
