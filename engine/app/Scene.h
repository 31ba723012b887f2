#pragma once

#include "engine/nodes/Node.h"

namespace engine {

// The root of what is on the screen, as large as the visible screen. What runs on a scene dies with it.
class Scene : public Node {
public:
    static RefPtr<Scene> create();
    bool init() override;

    // Silences touch and keys in the whole tree at once.
    void removeListeners() { silenced = true; }
    bool listenersRemoved() const { return silenced; }

    // For the frame loop.
    void begin() { enter(); }
    void end();

private:
    bool silenced = false;
};

} // namespace engine
