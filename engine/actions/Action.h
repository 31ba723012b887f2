#pragma once

#include "engine/core/RefPtr.h"

#include <cstdint>

namespace engine {

class Node;

// Something that happens to one node over time, from the next frame on. Made by the functions of Actions.h, or derived.
class Action : public Ref {
public:
    int tag() const { return actionTag; }
    void setTag(int tag) { actionTag = tag; }
    // The node on which it runs, or null.
    Node* node() const { return target; }

    // An equal action that has not begun.
    virtual RefPtr<Action> clone() const = 0;
    // Does a call-back at once, without running it. Others do nothing.
    virtual void execute(Node*) {}
    // How long it takes in all; 0 for what has no end.
    virtual float duration() const { return 0; }

    // For those that run actions. start reads the values from which the action goes on; step gets the time and tells
    // how much of it was left over at the end, or a negative number while the action goes on.
    virtual void start(Node* node);
    virtual float step(float dt) = 0;
    virtual void stopped();
    // Before each drawing, for what has to show at once.
    virtual void beforeDrawing() {}
    // A timeline starts inside the call that runs it and stays on its node after its end.
    virtual bool isTimeline() const { return false; }
    // Whether it is on its node without doing anything.
    virtual bool isDone() const { return false; }
    // Changes whenever the action starts or stops. Whoever steps another action looks whether that happened meanwhile.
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
    uint32_t joined = 0; // the runner's round in which it was run
    bool begun = false;
};

} // namespace engine
