#include "engine/actions/Scheduler.h"

#include "engine/app/App.h"
#include "engine/nodes/HeldNodes.h"
#include "engine/nodes/NodeExtras.h"

namespace engine {

namespace {

// A timer runs as soon as it has no more than this many seconds left. Without it, rounding errors in the sum of frame
// times could delay the timer by a frame.
constexpr float tolerance = 1e-4f;

} // namespace

struct Scheduler::Entry {
    const void* owner;
    std::function<void(float)> fn;
    int priority;
    bool paused;
};

Scheduler& scheduler() {
    // Never destroyed, since objects that are destroyed at exit still call remove().
    static auto& one = *new Scheduler;
    return one;
}

void Scheduler::add(const void* owner, std::function<void(float dt)> fn, int priority, bool paused) {
    remove(owner);
    if (fn)
        joining.push_back(std::make_shared<Entry>(Entry{owner, std::move(fn), priority, paused}));
}

void Scheduler::remove(const void* owner) {
    const auto isOwners = [owner](const auto& entry) { return entry && entry->owner == owner; };
    std::erase_if(joining, isOwners);
    std::replace_if(entries.begin(), entries.end(), isOwners, nullptr);
}

void Scheduler::tick(float dt, float decorationDt) {
    ++ticks;
    std::erase(entries, nullptr);
    for (auto& entry : std::exchange(joining, {})) {
        const auto place = std::upper_bound(entries.begin(), entries.end(), entry,
                                            [](const auto& a, const auto& b) { return a->priority < b->priority; });
        entries.insert(place, std::move(entry));
    }

    const size_t afterNodes = tickEntries(0, 0, dt);
    nodes.walk([&](Node* node) {
        const bool decorates = node->extras->decorative;
        if (!decorates || decorationDt > 0)
            tickNode(node, decorates ? decorationDt : dt, ticks);
    });
    tickEntries(afterNodes, std::numeric_limits<int>::max(), dt);
}

size_t Scheduler::tickEntries(size_t first, int end, float dt) {
    size_t i = first;
    for (; i < entries.size(); ++i) {
        const std::shared_ptr<Entry> entry = entries[i];
        if (!entry)
            continue;
        if (entry->priority >= end)
            break;
        if (!entry->paused)
            entry->fn(dt);
    }
    return i;
}

void Scheduler::tickNodes(float dt) {
    ++ticks;
    nodes.walk([this, dt](Node* node) { tickNode(node, dt, ticks); });
}

void Scheduler::setResting(Node* node, bool rests) {
    if (node)
        node->more().resting = rests;
}

void Scheduler::setDecorative(Node* node, bool decorative) {
    if (node)
        node->more().decorative = decorative;
}

void Scheduler::pauseWhole(Node* part, std::vector<RefPtr<Node>>& paused) {
    // Without extras, a node has no actions, updates or timers.
    if (part->extras && !std::exchange(part->extras->resting, true))
        paused.emplace_back(part);
    for (const auto& child : part->children())
        pauseWhole(child, paused);
}

void Scheduler::tickNode(Node* node, float dt, uint32_t round) {
    const HeldNodes held(node);
    Node::Extras& extras = *node->extras;
    if (extras.resting || isSceneLeft())
        return;
    if (extras.updates)
        node->update(dt);

    const size_t end = extras.timers.size();
    for (size_t i = 0; i < end && node->isRunning() && !isSceneLeft(); ++i) {
        const std::shared_ptr<Timer> timer = extras.timers[i];
        if (!timer || timer->joined == round)
            continue;
        timer->since += dt;
        timer->due -= dt;
        if (timer->due > tolerance)
            continue;
        // Count the next interval from the time at which this call was due, so that delays don't add up. If that
        // interval is over already, count from now.
        timer->due += timer->interval;
        if (timer->due <= 0)
            timer->due = timer->interval;
        if (timer->once)
            extras.timers[i] = nullptr;
        timer->fn(std::exchange(timer->since, 0.f));
    }
    std::erase(extras.timers, nullptr);
    if (!extras.updates && extras.timers.empty())
        scheduler().removeNode(node);
}

} // namespace engine
