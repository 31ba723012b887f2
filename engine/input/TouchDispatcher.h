#pragma once

#include "engine/core/Vec2.h"

#include <functional>
#include <memory>
#include <optional>
#include <string_view>
#include <vector>

namespace engine {

class Node;

// Players need this time to notice a change on the screen and react to it. An earlier tap was meant for what was there
// before.
inline constexpr int64_t noticeMicros = 400'000;

// Dispatcher that passes touches and keys to the running scene. Called by the frame loop and by tests. Positions are in
// scene coordinates. If the window loses focus, all touches are cancelled.
class TouchDispatcher {
public:
    static TouchDispatcher& instance();

    void began(int finger, Vec2 where);
    // Stores the finger's new position. Listeners are notified by the next tellMoves().
    void moved(int finger, Vec2 where);
    void ended(int finger, Vec2 where);
    void cancelled(int finger);
    void cancelAll();
    // Call it when something opens or closes, such as a popup, so that a tap would press something else than before. If
    // a tap has caused this, a second tap at the same place within noticeMicros is cancelled, unless it's on `except`.
    // Otherwise does nothing.
    void ignoreDoubleTap(const Node* except = nullptr);
    // Notifies the listeners of all moves since the last call, for all fingers together. Otherwise two fingers that
    // move in parallel would look like a pinch.
    void tellMoves();

    // The mouse wheel was turned at a position, in notches to the right and away from the player. Scrolls the list
    // there, unless a finger is down.
    void wheelTurned(Vec2 where, Vec2 notches);

    void keyReleased(int key);
    // Inserts text into the active text field. A line break counts as the return key.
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
    // Calls fn for the node and all its descendants, in drawing order. If `where` is set, only for those that a touch
    // there can reach.
    static void walk(Node* node, const Vec2* where, const std::function<void(Node*)>& fn);

    Fingers fingers;
    // Where a finger was lifted, while the listeners are notified of it.
    std::optional<Vec2> tap;
    // The last tap, if it has opened or closed something, and when that appeared. Otherwise the time is 0.
    Vec2 openingTap;
    // The node that a second tap may press, or null. Never dereferenced, since it may no longer exist.
    const Node* exempt = nullptr;
    int64_t openedMicros = 0;
};

} // namespace engine
