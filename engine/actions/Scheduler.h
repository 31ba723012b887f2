#pragma once

#include "engine/actions/NodeList.h"
#include "engine/core/RefPtr.h"

#include <cstdint>
#include <functional>
#include <memory>

namespace engine {

// Calls a function in each frame for objects that aren't nodes. Nodes use Node::startUpdates and Node::every.
class Scheduler {
public:
    // Calls fn in each frame with the seconds since the last one, in the order of priority: negative ones before the
    // nodes' updates, others after them. Replaces the owner's earlier function, if any.
    void add(const void* owner, std::function<void(float dt)> fn, int priority = 0, bool paused = false);
    void remove(const void* owner);

    // Runs the functions, updates and timers of this frame. Called by the frame loop.
    void tick(float dt) { tick(dt, dt); }
    // Advances decorations by another time. If it is 0, they are skipped.
    void tick(float dt, float decorationDt);
    // Updates only the nodes and their timers.
    void tickNodes(float dt);

    // Called by nodes. A node is in the list if it has updates or timers and is in the running scene.
    void addNode(Node* node) { nodes.add(node); }
    void removeNode(Node* node) { nodes.remove(node); }
    // Pauses or resumes the node's updates, timers, actions and timelines, but not those of its children.
    static void setResting(Node* node, bool rests);
    // Marks a node that only decorates, so that it may advance less often than the others, for example when no graphics
    // card draws it. Doesn't apply to its children.
    static void setDecorative(Node* node, bool decorative = true);
    // Pauses a node and all nodes below it. Adds those that weren't paused before to `paused`.
    static void pauseWhole(Node* part, std::vector<RefPtr<Node>>& paused);
    // Number of ticks so far. A timer that was started during the current tick first counts time in the next one.
    uint32_t round() const { return ticks; }

private:
    friend Scheduler& scheduler();
    Scheduler() = default;

    struct Entry;
    using Entries = std::vector<std::shared_ptr<Entry>>;
    // Calls the entries from index `first` on whose priority is less than `end`. Returns the index of the next entry.
    size_t tickEntries(size_t first, int end, float dt);
    static void tickNode(Node* node, float dt, uint32_t round);

    // Sorted by priority, then insertion order. Removed entries are null until the next tick.
    Entries entries;
    Entries joining;
    NodeList nodes;
    uint32_t ticks = 0;
};

Scheduler& scheduler();

} // namespace engine
