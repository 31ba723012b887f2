/*
 * Stores a node's timers and actions, and hands the node to the scheduler or the ActionRunner,
 * whose rounds drive them. The node is registered at once only while it is running; otherwise the
 * entries wait in its extras until onEnter() registers it. Ending a timer or an action empties its
 * slot and leaves the length of the list alone.
 */
#include "engine/actions/ActionRunner.h"
#include "engine/actions/Scheduler.h"
#include "engine/core/Core.h"
#include "engine/nodes/NodeExtras.h"

namespace engine {

// Updates and timers

void Node::startUpdates() {
    more().updates = true;
    if (running)
        scheduler().addNode(this);
}

// The node stays registered with the scheduler, which its timers may still need.
void Node::stopUpdates() {
    if (extras)
        extras->updates = false;
}

void Node::update(float) {}

void Node::every(float seconds, const std::string& key, std::function<void(float)> fn) {
    startTimer(seconds, key, std::move(fn), false);
}

void Node::once(float seconds, const std::string& key, std::function<void(float)> fn) {
    startTimer(seconds, key, std::move(fn), true);
}

void Node::startTimer(float seconds, const std::string& key, std::function<void(float)> fn, bool once) {
    if (!fn)
        return;
    // A key names at most one timer of a node, so a new timer replaces the old one. A null fn has
    // returned above and leaves the old timer in place.
    cancel(key);
    // The first call is due after a full interval: with 0.5 seconds, both interval and due start
    // at 0.5.
    more().timers.push_back(
        std::make_shared<Timer>(Timer{key, seconds, seconds, 0, once, scheduler().round(), std::move(fn)}));
    if (running)
        scheduler().addNode(this);
}

void Node::cancel(const std::string& key) {
    if (!extras)
        return;
    for (auto& timer : extras->timers) {
        if (timer && timer->key == key)
            timer = nullptr;
    }
}

void Node::cancelAll() {
    if (extras)
        std::fill(extras->timers.begin(), extras->timers.end(), nullptr);
}

// Actions

void Node::run(const RefPtr<Action>& action) {
    if (!action || action->target == this)
        return;
    if (action->target) {
        log("actions: an action that was run on \"%s\" cannot be run on \"%s\" too", action->target->name().c_str(),
            nodeName.c_str());
        return;
    }
    action->target = this;
    action->joined = ActionRunner::instance().round();
    // A timeline starts right here, while other actions are stored with begun still false.
    action->begun = action->isTimeline();
    if (action->begun) {
        dropEndedTimelines();
        action->start(this);
    }
    more().actions.push_back(action);
    if (running)
        ActionRunner::instance().add(this);
}

// Removes ended timelines that only this node refers to, since nothing can play them again. Otherwise they would pile
// up over hours at a table.
void Node::dropEndedTimelines() {
    for (auto& action : more().actions) {
        if (action && action->isTimeline() && action->isDone() && action->referenceCount() == 1)
            std::exchange(action, nullptr)->stopped();
    }
}

void Node::stop(Action* action) {
    if (!extras || !action || action->target != this)
        return;
    for (auto& entry : extras->actions) {
        if (entry == action) {
            // Moving the action out empties the slot before stopped() runs, and keeps the action
            // alive until that call returns.
            const RefPtr<Action> ended = std::move(entry);
            ended->stopped();
            return;
        }
    }
}

void Node::stopByTag(int tag) {
    stop(action(tag));
}

void Node::stopAll() {
    if (!extras)
        return;
    // The index and the fresh size() keep this loop valid if stopped() appends actions, which are
    // then stopped too.
    for (size_t i = 0; i < extras->actions.size(); ++i) {
        if (const RefPtr<Action> ended = std::move(extras->actions[i]))
            ended->stopped();
    }
}

Action* Node::action(int tag) const {
    if (!extras)
        return nullptr;
    const auto& all = extras->actions;
    // Searches from the back, so of two actions with the same tag, the one added last is returned.
    const auto found = std::find_if(all.rbegin(), all.rend(), [tag](const auto& a) { return a && a->tag() == tag; });
    return found == all.rend() ? nullptr : found->get();
}

int Node::runningActions() const {
    if (!extras)
        return 0;
    const auto& all = extras->actions;
    return static_cast<int>(std::count_if(all.begin(), all.end(), [](const auto& a) { return a && !a->isDone(); }));
}

} // namespace engine
