/*
 * Steps the actions of the listed nodes once per frame. tick() counts the round and walks the
 * nodes, and tickNode() starts an action at its first step, advances it and drops it once it is
 * over. Callbacks inside step() may run, stop or restart actions, so the loop relies on run
 * numbers, a fixed end index and null slots.
 */
#include "engine/actions/ActionRunner.h"

#include "engine/actions/Action.h"
#include "engine/app/App.h"
#include "engine/nodes/HeldNodes.h"
#include "engine/nodes/NodeExtras.h"

namespace engine {

void Action::start(Node* node) {
    target = node;
    // Stopping and restarting within one callback adds two, so the change shows even if the node
    // is the same again.
    ++runs;
}

void Action::stopped() {
    target = nullptr;
    ++runs;
}

ActionRunner& ActionRunner::instance() {
    // Never destroyed, since nodes that are destroyed at exit still call remove().
    static auto& runner = *new ActionRunner;
    return runner;
}

void ActionRunner::tick(float dt, float decorationDt) {
    ++ticks;
    // tick(0.016f, 0) sets this, but tick(0, 0) doesn't, since the other nodes stand still then
    // too.
    skippedDecorations = decorationDt <= 0 && dt > 0;
    nodes.walk([&](Node* node) {
        const bool decorates = node->extras->decorative;
        if (!decorates || decorationDt > 0)
            tickNode(node, decorates ? decorationDt : dt, ticks);
    });
}

void ActionRunner::tickNode(Node* node, float dt, uint32_t round) {
    if (node->extras->resting)
        return;
    const HeldNodes held(node);
    auto& actions = node->extras->actions;
    const size_t end = actions.size();
    for (size_t i = 0; i < end && node->isRunning() && !isSceneLeft(); ++i) {
        // The copy keeps the action alive while its callbacks run, even if its slot is cleared.
        const RefPtr<Action> action = actions[i];
        if (!action || action->joined == round || action->isDone())
            continue;
        if (!action->begun) {
            action->begun = true;
            action->start(node);
        }
        const uint32_t run = action->runNumber();
        const bool over = action->step(dt) >= 0;
        // Don't stop the action if a callback has already stopped or restarted it.
        if (over && action->runNumber() == run && !action->isTimeline()) {
            actions[i] = nullptr;
            action->stopped();
        }
    }
    std::erase(actions, nullptr);
    if (actions.empty())
        ActionRunner::instance().remove(node);
}

void ActionRunner::beforeDrawing() {
    nodes.walk([](Node* node) {
        for (const auto& action : node->extras->actions) {
            if (action)
                action->beforeDrawing();
        }
    });
}

} // namespace engine
