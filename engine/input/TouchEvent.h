#pragma once

namespace engine {

class Node;

// Goes along with each touch call.
class TouchEvent {
public:
    explicit TouchEvent(Node* target = nullptr) : node(target) {}

    // The node whose listener is being called.
    Node* target() const { return node; }
    // Nobody below hears of this call.
    void stop() { stopped = true; }
    bool isStopped() const { return stopped; }

private:
    Node* node;
    bool stopped = false;
};

} // namespace engine
