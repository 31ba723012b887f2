#pragma once

#include "engine/actions/NodeList.h"

#include <cstdint>
#include <functional>
#include <memory>

namespace engine {

// Calls objects that are no nodes once a frame. Nodes use Node::startUpdates and Node::every.
class Scheduler {
public:
    // Lower priority first; nodes have 0. One entry for each owner: adding again replaces it.
    void add(const void* owner, std::function<void(float dt)> fn, int priority = 0, bool paused = false);
    void remove(const void* owner);

    // For the frame loop.
    void tick(float dt);

    // For nodes with updates or timers, while they are in the running scene.
    void addNode(Node* node) { nodes.add(node); }
    void removeNode(Node* node) { nodes.remove(node); }
    // Time stands still for a node that rests: its updates, timers, actions and timelines. Those below it go on.
    static void setResting(Node* node, bool rests);
    // Counts the ticks. What joined in the current one waits for the next.
    uint32_t round() const { return ticks; }

private:
    friend Scheduler& scheduler();
    Scheduler() = default;

    struct Entry;
    using Entries = std::vector<std::shared_ptr<Entry>>;
    // Those from `first` on whose priority lies below `end`; gives the first of the others.
    size_t tickEntries(size_t first, int end, float dt);
    static void tickNode(Node* node, float dt, uint32_t round);

    // By priority, then by order of adding; null where one left.
    Entries entries;
    Entries joining;
    NodeList nodes;
    uint32_t ticks = 0;
};

Scheduler& scheduler();

} // namespace engine
