#pragma once

#include <cstdint>

namespace engine {
class Node;
}

// Popups and widgets of the event with the small games. Main thread only.
class MetaGameSystemUIHelper {
public:
    static MetaGameSystemUIHelper& getInstance();

    void showMiniGameBuyInPopup(bool trophyPointsEarned);
    // Points before, points to add now, points for one trophy.
    void updateTrophyProgress(engine::Node* panel, int64_t before, int64_t added, int64_t total, float duration,
                              bool animate);
};
