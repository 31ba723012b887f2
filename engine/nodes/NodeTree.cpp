/*
 * Builds and takes apart the node tree, and tells nodes, components and listeners about it. A
 * node's running flag, set in onEnter() and cleared in onExit(), decides whether an added child or
 * component enters at once. Entering registers the node with the ActionRunner and the scheduler,
 * then goes on to its components and children; leaving follows the same order. Callbacks may
 * change the tree meanwhile, so the loops that enter, leave or remove children work on copies.
 */
#include "engine/actions/ActionRunner.h"
#include "engine/actions/Scheduler.h"
#include "engine/core/Core.h"
#include "engine/nodes/NodeExtras.h"

namespace engine {

Node::Node() = default;

Node::~Node() {
    // Others may still hold a child, so it must not keep a pointer to this node.
    for (const auto& child : childNodes)
        child->parentNode = nullptr;
    ActionRunner::instance().remove(this);
    scheduler().removeNode(this);
    if (!extras)
        return;
    // Empties the cell that NodeHandles share, so they already return null while the callbacks
    // below run.
    if (extras->self)
        *extras->self = nullptr;
    for (const auto& action : extras->actions) {
        if (action)
            action->stopped();
    }
    for (const auto& listener : extras->listeners)
        listener->owner = nullptr;
    for (const auto& component : extras->components) {
        component->onRemove();
        component->node = nullptr;
    }
}

// Children

void Node::addChild(const RefPtr<Node>& child) {
    if (child)
        attachChild(child, child->order);
}

void Node::addChild(const RefPtr<Node>& child, int z) {
    attachChild(child, z);
}

void Node::attachChild(const RefPtr<Node>& given, int z) {
    // Keep this node and the child alive, since the child's callbacks may release them.
    const RefPtr<Node> held(this);
    const RefPtr<Node> child(given.get());
    if (!child)
        return;
    bool refused = child->parentNode != nullptr;
    // Walking up from this node finds cycles: if A contains B, then B.addChild(A) visits B, then
    // A, and is refused.
    for (const Node* above = this; above && !refused; above = above->parentNode)
        refused = above == child;
    if (refused) {
        log("nodes: cannot add \"%s\" to \"%s\", since it has a parent or contains that node", child->nodeName.c_str(),
            nodeName.c_str());
        return;
    }

    child->order = z;
    child->parentNode = this;
    childNodes.push_back(child);
    orderDirty = true;
    if (child->followsParent)
        child->follow(extent);
    child->setParent(this);
    // setParent() may have removed the child or let it enter already, so its state is tested
    // again.
    if (running && child->parentNode == this && !child->running)
        child->enter();
}

void Node::removeFromParentAndCleanup(bool cleanup) {
    if (parentNode)
        parentNode->removeChild(this, cleanup);
}

void Node::removeChild(Node* child, bool cleanup) {
    detachChild(child, cleanup);
}

void Node::removeAllChildren() {
    // detachChild() erases from childNodes, so this needs a copy. Children that callbacks add
    // meanwhile stay.
    const std::vector<RefPtr<Node>> all = childNodes;
    for (const auto& child : all)
        detachChild(child, true);
}

void Node::detachChild(Node* child, bool cleanup) {
    if (!child || child->parentNode != this || child->leaving)
        return;
    const RefPtr<Node> heldParent(this);
    const RefPtr<Node> held(child);

    // While this is set, a callback that tries to remove the same child again returns at the test
    // above.
    child->leaving = true;
    if (child->running)
        child->leave();
    if (cleanup)
        child->cleanup();
    child->leaving = false;

    // The search comes after the callbacks, which may have changed the list. From here on, `held`
    // keeps the child valid even if its entry was the last other reference.
    const auto found = std::find(childNodes.begin(), childNodes.end(), child);
    if (found != childNodes.end())
        childNodes.erase(found);
    // Replace the child by null instead of erasing it, since visit() may be looping over this list.
    std::replace(sortedChildren.begin(), sortedChildren.end(), child, static_cast<Node*>(nullptr));
    orderDirty = true;
    child->parentNode = nullptr;
    child->setParent(nullptr);
}

void Node::setParent(Node*) {}

// Ends the actions and timers of the whole subtree. If a child is removed without this, they stay
// in its extras, and onEnter() registers it with them again.
void Node::cleanup() {
    if (extras) {
        stopAll();
        cancelAll();
    }
    for (const auto& child : childNodes)
        child->cleanup();
}

// Entering and leaving the running scene

void Node::enter() {
    onEnter();
}

void Node::leave() {
    onExit();
    if (extras && extras->exitFn) {
        // The function may replace exitFn through setOnExit() while it runs, so a copy is called.
        const auto fn = extras->exitFn;
        fn();
    }
}

void Node::onEnter() {
    if (running)
        return;
    // Set before the callbacks, so that whatever they add enters at once. A component added that
    // way is missing from the copy below, and so doesn't enter twice.
    running = true;
    if (extras) {
        if (!extras->actions.empty())
            ActionRunner::instance().add(this);
        if (extras->updates || !extras->timers.empty())
            scheduler().addNode(this);
        const auto components = extras->components;
        for (const auto& component : components)
            component->onEnter();
    }
    // Loop over a copy: a child's onEnter may add siblings, which enter at once, and remove siblings or this node.
    const std::vector<RefPtr<Node>> all = childNodes;
    for (const auto& child : all) {
        if (running && child->parentNode == this && !child->running)
            child->enter();
    }
}

void Node::onExit() {
    if (!running)
        return;
    // Cleared first, so that a child added by a callback below doesn't enter.
    running = false;
    ActionRunner::instance().remove(this);
    scheduler().removeNode(this);
    if (extras) {
        const auto components = extras->components;
        for (const auto& component : components)
            component->onExit();
    }
    const std::vector<RefPtr<Node>> all = childNodes;
    for (const auto& child : all) {
        if (child->parentNode == this && child->running)
            child->leave();
    }
}

void Node::setOnExit(std::function<void()> fn) {
    more().exitFn = std::move(fn);
}

// Components

bool Node::addComponent(const RefPtr<Component>& component) {
    if (!component || component->node || this->component(component->name()))
        return false;
    component->node = this;
    more().components.push_back(component);
    component->onAdd();
    if (running)
        component->onEnter();
    return true;
}

Component* Node::component(std::string_view name) const {
    if (!extras)
        return nullptr;
    for (const auto& component : extras->components) {
        if (component->name() == name)
            return component;
    }
    return nullptr;
}

// Touch

void Node::addTouchListener(const RefPtr<TouchListener>& listener) {
    if (!listener || listener->owner)
        return;
    listener->owner = this;
    more().listeners.push_back(listener);
}

void Node::removeTouchListener(TouchListener* listener) {
    if (!listener || listener->owner != this)
        return;
    // The owner is cleared first, since erasing the entry may destroy the listener. An owner equal
    // to this node also implies that addTouchListener() has created the extras, so they need no
    // null test.
    listener->owner = nullptr;
    std::erase(extras->listeners, listener);
}

} // namespace engine
