#include "engine/app/CatchUp.h"

#include "engine/actions/ActionRunner.h"
#include "engine/actions/Scheduler.h"
#include "engine/app/App.h"
#include "engine/sound/Sound.h"

namespace engine {

namespace {

// The longest step in which the scene catches up, in seconds. Animations end at most this much too late.
constexpr double longestStep = 0.05;

int running = 0;

} // namespace

CatchUp::CatchUp(const std::vector<Node*>& resting) {
    ++running;
    sound::stopShort();
    sound::pauseAll();
    for (Node* part : resting)
        Scheduler::pauseWhole(part, paused);
}

CatchUp::~CatchUp() {
    for (const auto& node : paused)
        Scheduler::setResting(node, false);
    if (--running == 0)
        sound::resumeAll();
}

void CatchUp::liveThrough(double seconds, const std::function<void(float dt)>& update) {
    while (seconds > 0 && !isSceneLeft()) {
        const auto step = static_cast<float>(std::min(seconds, longestStep));
        ActionRunner::instance().tick(step);
        update(step);
        scheduler().tickNodes(step);
        seconds -= longestStep;
    }
}

bool CatchUp::isRunning() {
    return running > 0;
}

} // namespace engine
