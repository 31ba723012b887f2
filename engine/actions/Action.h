#pragma once

#include "engine/core/RefPtr.h"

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

    // For those that run actions. A start reads the values from which the action goes on; step gets the time and tells
    // how much of it was left over at the end, or a negative number while the action goes on.
    virtual void start(Node* node) { target = node; }
    virtual float step(float dt) = 0;
    virtual void stopped() { target = nullptr; }
    // Timelines are kept after their end, and do not count as running then.
    virtual bool staysWhenDone() const { return false; }
    virtual bool isDone() const { return done; }

protected:
    Action() = default;

    bool done = false;

private:
    int actionTag = -1;
    Node* target = nullptr;
};

} // namespace engine
