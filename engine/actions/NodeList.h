#pragma once

#include <algorithm>
#include <cstddef>
#include <vector>

namespace engine {

class Node;

// Running nodes that need a call in every frame. Nodes may be added and removed while walk() calls them: added ones are
// skipped until the next walk(), removed ones at once.
class NodeList {
public:
    void add(Node* node) {
        if (std::find(nodes.begin(), nodes.end(), node) == nodes.end())
            nodes.push_back(node);
    }

    void remove(Node* node) {
        const auto found = std::find(nodes.begin(), nodes.end(), node);
        if (found != nodes.end())
            *found = nullptr;
    }

    template <typename Fn>
    void walk(const Fn& fn) {
        const size_t end = nodes.size();
        for (size_t i = 0; i < end; ++i) {
            if (Node* node = nodes[i])
                fn(node);
        }
        std::erase(nodes, nullptr);
    }

private:
    std::vector<Node*> nodes;
};

} // namespace engine
