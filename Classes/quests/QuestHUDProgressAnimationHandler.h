#pragma once

#include "app_core/events/Signal.h"

#include <cstddef>
#include <cstdint>
#include <deque>

// Tells the player how far his quests have come, by a banner at the upper edge of whatever screen he is on. Main thread
// only.
class QuestHUDProgressAnimationHandler {
public:
    // A banner that waits for its place, or stands there.
    struct AnimationSpec {
        int32_t questId = -1;
        // What was added.
        int64_t delta = 0;
    };

    static QuestHUDProgressAnimationHandler& getInstance();
    void initSignalsAndCallbacks();

    // One more than three is dropped.
    void showTaskProgressAnimationOnHUD(int32_t questId, int64_t delta);
    void showAnimationNow(int32_t questId, int64_t delta);

    void pushToQueue(const AnimationSpec& spec) { queue.push_back(spec); }
    // The oldest one.
    void popFromQueue();
    void clearQueue() { queue.clear(); }
    size_t getQueueSize() const { return queue.size(); }

private:
    QuestHUDProgressAnimationHandler();

    std::deque<AnimationSpec> queue;
    ScopedConnection progressConnection;
    ScopedConnection sceneConnection;
};
