#pragma once

#include <cstdint>

namespace engine {
class Node;
}

// Dresses screens of others for the world tour.
class SagaMapUIUtils {
public:
    static void updateUIOnDashboardTile(engine::Node* tile);
    // The location's own icon, wherever the usual one stands.
    static void replaceTravelPointIconRecursive(engine::Node* root, int64_t locationId);
};
