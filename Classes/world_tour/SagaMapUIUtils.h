#pragma once

#include <cstdint>

class SagaMapLocationInfo;
class UserSagaMapLocationInfo;
namespace engine {
class Node;
}

// Dresses screens of others for the world tour.
class SagaMapUIUtils {
public:
    // The event that the player may take part in, on the tour's tile in the lobby. May be called again and again.
    static void updateUIOnDashboardTile(engine::Node* tile);
    // Asks for the buy-in of a location's table, which the scene manager has in mind.
    static void showBuyInPopup(const SagaMapLocationInfo& location, const UserSagaMapLocationInfo& userLocation);
    // The location's own icon, wherever the usual one stands.
    static void replaceTravelPointIconRecursive(engine::Node* root, int64_t locationId);
    // Explains the tour to who opens it for the first time, page by page.
    static void showFUEPopup();
};
