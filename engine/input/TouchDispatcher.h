#pragma once

#include "engine/core/Vec2.h"

#include <functional>
#include <memory>
#include <string_view>
#include <vector>

namespace engine {

class Node;

// Carries the player's fingers and keys to the running scene. The frame loop and tests feed it; places are in scene
// coordinates. Losing focus cancels all touches.
class TouchDispatcher {
public:
    static TouchDispatcher& instance();

    void began(int finger, Vec2 where);
    // Heard of with the frame's tellMoves.
    void moved(int finger, Vec2 where);
    void ended(int finger, Vec2 where);
    void cancelled(int finger);
    void cancelAll();
    // Hands over where all fingers have gone since the last time, together: who sees two of them at different moments
    // takes a walk side by side for a pinch.
    void tellMoves();

    // The mouse wheel turned over a place, in notches to the right and away from the player. It moves the list that
    // lies there, unless a finger holds something.
    void wheelTurned(Vec2 where, Vec2 notches);

    void keyReleased(int key);
    // Text typed into the field whose keyboard is open. A line break is its return key.
    void typed(std::string_view text);
    void erased();

private:
    TouchDispatcher() = default;

    struct Finger;
    struct Phase;
    std::shared_ptr<Finger> find(int finger) const;
    using Fingers = std::vector<std::shared_ptr<Finger>>;
    static void tellClaims(const Fingers& told, const Phase& phase);
    void release(int finger, const Phase& phase);
    // Calls fn for the node and all below in the order of drawing; with a place only for those that a finger there
    // reaches.
    static void walk(Node* node, const Vec2* where, const std::function<void(Node*)>& fn);

    Fingers fingers;
};

} // namespace engine
