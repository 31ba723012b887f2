#pragma once

#include <functional>

namespace engine {

// Calls objects that are no nodes once a frame. Nodes use Node::startUpdates and Node::every.
class Scheduler {
public:
    // Lower priority first; nodes have 0. One entry for each owner: adding again replaces it.
    void add(const void* owner, std::function<void(float dt)> fn, int priority = 0, bool paused = false);
    void remove(const void* owner);

    // For the frame loop.
    void tick(float dt);

private:
    friend Scheduler& scheduler();
    Scheduler() = default;
};

Scheduler& scheduler();

} // namespace engine
