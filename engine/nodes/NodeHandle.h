#pragma once

#include <memory>

namespace engine {

class Node;

// Looks at a node without holding it: null once the node is gone. Main thread only.
class NodeHandle {
public:
    NodeHandle() = default;
    explicit NodeHandle(Node* node);

    Node* get() const { return cell ? *cell : nullptr; }

private:
    std::shared_ptr<Node*> cell;
};

} // namespace engine
