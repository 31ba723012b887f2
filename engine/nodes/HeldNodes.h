#pragma once

#include "engine/nodes/Node.h"

namespace engine {

// Keeps a node and all its parents alive while something of it is being called, so that a button may remove its popup.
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
    // Trees are seldom deeper, so a still frame allocates nothing.
    std::array<RefPtr<Node>, 16> held;
    size_t count = 0;
    std::vector<RefPtr<Node>> deeper;
};

} // namespace engine
