#pragma once

#include "engine/core/RefPtr.h"

#include <functional>
#include <vector>

namespace engine {

class Node;
class Touch;
class TouchEvent;

// Callbacks for touches, which are added to a node. They receive touches anywhere on the screen, so they must check the
// position. Invisible nodes and the clipped parts of a scroll view get no touches, but nodes with opacity 0 do.
class TouchListener : public Ref {
public:
    static RefPtr<TouchListener> create() { return make<TouchListener>(); }

    // Callbacks for a single finger. If onBegan returns true, the listener claims the touch and also gets the other
    // three calls.
    std::function<bool(Touch*, TouchEvent*)> onBegan;
    std::function<void(Touch*, TouchEvent*)> onMoved;
    std::function<void(Touch*, TouchEvent*)> onEnded;
    std::function<void(Touch*, TouchEvent*)> onCancelled;
    // If set, listeners below don't receive a claimed touch.
    bool swallow = false;

    // If set, the listener gets all fingers through the four callbacks below, and none through those above.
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
