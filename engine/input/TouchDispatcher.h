#pragma once

#include "engine/core/Vec2.h"

#include <string_view>

namespace engine {

// Carries the player's fingers and keys to the running scene. The frame loop and tests feed it; places are in scene
// coordinates. Losing focus cancels all touches.
class TouchDispatcher {
public:
    static TouchDispatcher& instance();

    void began(int finger, Vec2 where);
    void moved(int finger, Vec2 where);
    void ended(int finger, Vec2 where);
    void cancelled(int finger);
    void cancelAll();

    void keyReleased(int key);
    // Text typed into the field whose keyboard is open.
    void typed(std::string_view text);
    void erased();

private:
    TouchDispatcher() = default;
};

} // namespace engine
