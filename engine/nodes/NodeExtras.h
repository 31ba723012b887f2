#pragma once

#include "engine/actions/Action.h"
#include "engine/input/TouchListener.h"
#include "engine/nodes/Component.h"
#include "engine/nodes/Node.h"

namespace engine {

struct Timer {
    std::string key;
    float interval = 0;
    float due = 0;   // seconds until the next call
    float since = 0; // seconds since the last call
    bool once = false;
    uint32_t joined = 0; // the scheduler's round in which it started; it isn't called in that round
    std::function<void(float)> fn;
};

// Data that most nodes don't need. Actions and timers that were removed are null until the next tick, so that a loop
// over them can continue.
struct Node::Extras {
    std::vector<RefPtr<Action>> actions;
    std::vector<std::shared_ptr<Timer>> timers;
    std::vector<RefPtr<Component>> components;
    std::vector<RefPtr<TouchListener>> listeners;
    std::function<void()> exitFn;
    Vec2 share; // the normalised position
    std::shared_ptr<Node*> self;
    bool updates = false;
    bool resting = false;
    // Whether the node only decorates, and may advance less often than the others.
    bool decorative = false;
};

} // namespace engine
