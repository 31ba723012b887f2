#pragma once

#include "engine/core/RefPtr.h"

#include <functional>
#include <vector>

namespace engine {

class Node;
class Touch;
class TouchEvent;

// Hears touches for the node that it is added to, wherever on the screen they are: the callbacks test the place
// themselves. Invisible nodes and what a scroll view cuts off get no touches; opacity 0 does.
class TouchListener : public Ref {
public:
    static RefPtr<TouchListener> create() { return make<TouchListener>(); }

    // One finger: began tells whether it claims the touch; only then come the others.
    std::function<bool(Touch*, TouchEvent*)> onBegan;
    std::function<void(Touch*, TouchEvent*)> onMoved;
    std::function<void(Touch*, TouchEvent*)> onEnded;
    std::function<void(Touch*, TouchEvent*)> onCancelled;
    // Whether a claimed touch is hidden from all below.
    bool swallow = false;

    // With this set the listener gets all fingers through the four callbacks below, and none through those above.
    bool allFingers = false;
    std::function<void(const std::vector<Touch*>&, TouchEvent*)> onAllBegan;
    std::function<void(const std::vector<Touch*>&, TouchEvent*)> onAllMoved;
    std::function<void(const std::vector<Touch*>&, TouchEvent*)> onAllEnded;
    std::function<void(const std::vector<Touch*>&, TouchEvent*)> onAllCancelled;

    TouchListener() = default;

private:
    friend class Node;
    friend class TouchDispatcher;

    Node* owner = nullptr;
};

} // namespace engine
