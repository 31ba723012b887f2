#pragma once

#include "engine/actions/NodeList.h"

#include <cstdint>

namespace engine {

// Steps the actions of all running nodes in each frame. Use Node::run and Node::stop instead of calling it directly.
class ActionRunner {
public:
    static ActionRunner& instance();

    // Steps all actions by dt seconds. Called by the frame loop.
    void tick(float dt) { tick(dt, dt); }
    // Advances decorations by another time. If it is 0, they are skipped.
    void tick(float dt, float decorationDt);
    // Returns whether the last tick has skipped decorations. Those that move look as if they had stopped then.
    bool hasSkippedDecorations() const { return skippedDecorations; }
    void beforeDrawing();

    // Called by nodes. A node is in the list if it has actions and is in the running scene.
    void add(Node* node) { nodes.add(node); }
    void remove(Node* node) { nodes.remove(node); }
    // Number of ticks so far. An action that was run during the current tick takes its first step in the next one.
    uint32_t round() const { return ticks; }

private:
    static void tickNode(Node* node, float dt, uint32_t round);

    NodeList nodes;
    uint32_t ticks = 0;
    bool skippedDecorations = false;
};

} // namespace engine
