#pragma once

#include "engine/nodes/Node.h"

namespace engine {

// Keeps a node and all its ancestors alive during a callback, so that a button, for example, can remove its own popup.
class HeldNodes {
public:
    explicit HeldNodes(Node* node) {
        for (; node; node = node->parent()) {
            if (count < held.size())
                held[count++] = node;
            else
                deeper.push_back(node);
        }
    }

private:
    // Few trees are deeper than this, so holding nodes rarely allocates memory.
    std::array<RefPtr<Node>, 16> held;
    size_t count = 0;
    std::vector<RefPtr<Node>> deeper;
};

} // namespace engine
