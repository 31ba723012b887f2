#pragma once

namespace engine {

class Node;

// Passed to each touch callback. It has the node whose listener is called, and can keep the touch from the listeners
// below.
class TouchEvent {
public:
    explicit TouchEvent(Node* target = nullptr) : node(target) {}

    // The node whose listener is being called.
    Node* target() const { return node; }
    // Prevents the listeners below from receiving this event.
    void stop() { stopped = true; }
    bool isStopped() const { return stopped; }

private:
    Node* node;
    bool stopped = false;
};

} // namespace engine
