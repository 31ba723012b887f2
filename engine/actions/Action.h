#pragma once

#include "engine/core/RefPtr.h"

#include <cstdint>

namespace engine {

class Node;

// Changes one node over time. Node::run starts it. Actions.h has functions that create the usual ones.
class Action : public Ref {
public:
    int tag() const { return actionTag; }
    void setTag(int tag) { actionTag = tag; }
    // The node on which the action runs, or null.
    Node* node() const { return target; }

    // Returns a copy that hasn't started.
    virtual RefPtr<Action> clone() const = 0;
    // Performs an action without duration, such as call() or hide(), at once and without Node::run. Others do nothing.
    virtual void execute(Node*) {}
    // Total duration in seconds, or 0 if the action never ends.
    virtual float duration() const { return 0; }

    // For classes that run actions. start() reads the node's current values, from which the action begins. step()
    // advances the action by dt seconds. It returns a negative number while the action continues, else the rest of dt
    // that the action didn't need.
    virtual void start(Node* node);
    virtual float step(float dt) = 0;
    virtual void stopped();
    // Called before each drawing, for changes that can't wait for the next step.
    virtual void beforeDrawing() {}
    // Returns true for a Timeline, which plays an animation of a scene file. Unlike other actions, it starts inside
    // Node::run and stays on its node after its end.
    virtual bool isTimeline() const { return false; }
    // Whether the action has ended but stays on its node, as timelines do.
    virtual bool isDone() const { return false; }
    // A number that changes whenever the action starts or stops. Compare it before and after step(), since a callback
    // may have stopped or restarted the action.
    uint32_t runNumber() const { return runs; }

protected:
    Action() = default;

    static constexpr float goesOn = -1;

private:
    friend class ActionRunner;
    friend class Node;

    int actionTag = -1;
    Node* target = nullptr;
    uint32_t runs = 0;
    uint32_t joined = 0; // the ActionRunner's round in which Node::run was called
    bool begun = false;
};

} // namespace engine
