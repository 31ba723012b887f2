#pragma once

#include "engine/actions/NodeList.h"

#include <cstdint>

namespace engine {

// Gives the actions of all running nodes their time. Node::run and its neighbours are the way to it.
class ActionRunner {
public:
    static ActionRunner& instance();

    // For the frame loop.
    void tick(float dt);
    void beforeDrawing();

    // For nodes that have actions, while they are in the running scene.
    void add(Node* node) { nodes.add(node); }
    void remove(Node* node) { nodes.remove(node); }
    // Counts the ticks. What joined in the current one waits for the next.
    uint32_t round() const { return ticks; }

private:
    static void tickNode(Node* node, float dt, uint32_t round);

    NodeList nodes;
    uint32_t ticks = 0;
};

} // namespace engine
