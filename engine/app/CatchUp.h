#pragma once

#include "engine/core/RefPtr.h"
#include "engine/nodes/Node.h"

#include <functional>
#include <vector>

namespace engine {

// Lets the running scene live through time that has passed without it, for instance while the app was in the
// background. Nothing is drawn, and while an object of this class exists, the game makes no sound and doesn't vibrate.
// Sound effects that were already playing are stopped, except loops. Main thread only, and not in an action, update or
// timer.
class CatchUp {
public:
    // Pauses the nodes in `resting`, and all nodes below them, until this object is destroyed.
    explicit CatchUp(const std::vector<Node*>& resting);
    ~CatchUp();
    CatchUp(const CatchUp&) = delete;
    CatchUp& operator=(const CatchUp&) = delete;

    // Advances the actions, updates and timers of the scene's nodes in steps. Functions in the scheduler aren't called.
    // Instead, `update` is called in each step, before the nodes' updates. Ends early if another scene is to be shown.
    void liveThrough(double seconds, const std::function<void(float dt)>& update);

    // Returns whether the scene is catching up now. What it shows meanwhile may be over before the next frame.
    static bool isRunning();

private:
    std::vector<RefPtr<Node>> paused;
};

} // namespace engine
