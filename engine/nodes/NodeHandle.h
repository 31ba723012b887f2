#pragma once

#include <memory>

namespace engine {

class Node;

// Weak reference to a node. get() returns null once the node is destroyed. Main thread only.
class NodeHandle {
public:
    NodeHandle() = default;
    explicit NodeHandle(Node* node);

    Node* get() const { return cell ? *cell : nullptr; }

private:
    std::shared_ptr<Node*> cell;
};

} // namespace engine
