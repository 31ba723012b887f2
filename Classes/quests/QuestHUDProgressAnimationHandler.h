#pragma once

#include "app_core/events/Signal.h"

#include <cstddef>
#include <cstdint>
#include <deque>

// Shows the progress of quests in a banner at the top of any screen. Main thread only.
class QuestHUDProgressAnimationHandler {
public:
    // A banner that is queued or visible.
    struct AnimationSpec {
        int32_t questId = -1;
        // The progress that was added.
        int64_t delta = 0;
        bool isVisible = false;
    };

    static QuestHUDProgressAnimationHandler& getInstance();
    void initSignalsAndCallbacks();

    // Queues a banner, or drops it if there are three already. If a banner for this quest is already waiting, adds the
    // progress to it instead.
    void showTaskProgressAnimationOnHUD(int32_t questId, int64_t delta);
    void showAnimationNow(int32_t questId, int64_t delta);

    void pushToQueue(const AnimationSpec& spec) { queue.push_back(spec); }
    // Removes the oldest banner.
    void popFromQueue();
    void clearQueue() { queue.clear(); }
    size_t getQueueSize() const { return queue.size(); }

private:
    QuestHUDProgressAnimationHandler();
    // Returns the quest's banner that isn't visible yet, or null.
    AnimationSpec* findWaiting(int32_t questId);

    std::deque<AnimationSpec> queue;
    ScopedConnection progressConnection;
    ScopedConnection sceneConnection;
};
