#pragma once

#include "engine/nodes/Node.h"

namespace engine {

// The root node of the screen, as large as visibleSize(). Its actions and timers end with it.
class Scene : public Node {
public:
    static RefPtr<Scene> create();
    bool init() override;

    // Stops touches and keys for the whole scene, permanently.
    void removeListeners() { silenced = true; }
    bool listenersRemoved() const { return silenced; }

    // Called by the frame loop when the scene is shown, and when it's replaced or the app ends.
    void begin() { enter(); }
    void end();

private:
    bool silenced = false;
};

} // namespace engine
