#pragma once

#include "app_core/ui_core/Countdown.h"
#include "engine/nodes/Node.h"

namespace engine {
class Text;
}

// Counts down in the text that it hangs on. When the time is up it hides the text and its sibling "timer_bg", stops,
// and then calls back, so the callback may start it again or remove it.
class ZvTimerControllerNode : public engine::Node {
public:
    using EndFn = std::function<void(ZvTimerControllerNode*)>;

    // 01d:02h:03m, 02h:03m and 01d:02:03:04.
    enum EFormat : int32_t { THREE_ELEMENTS = 0, TWO_ELEMENTS = 1, FULL = 2, PLAIN_SECONDS = 3 };

    static engine::RefPtr<ZvTimerControllerNode> create(int64_t seconds, EndFn onEnd, bool useServerTime);

    // Counts down in a text below root, on the server's clock unless told otherwise. A timer that the text already has
    // is started again. Null without the text.
    static ZvTimerControllerNode* run(engine::Node* root, const std::string& textName, int64_t seconds,
                                      EFormat format = FULL, EndFn onEnd = nullptr, bool useServerTime = true);
    static ZvTimerControllerNode* run(engine::Text* text, int64_t seconds, EFormat format = FULL, EndFn onEnd = nullptr,
                                      bool useServerTime = true);

    // Starts again with that time when the countdown is over, or in any case with force. Then ticks once.
    void setRemainingTime(int64_t seconds, bool force);
    int64_t getTimeRemainingInSeconds() const { return countdown.remaining(); }
    void pauseTimer();
    void resumeTimer();
    void scheduleIfRequired();
    void unScheduleIfRunning();
    void showOrHideUI(bool visible);
    void UpdateTimer(float dt);

    void setParent(engine::Node* parent) override;
    void removeFromParentAndCleanup(bool cleanup) override;
    void onEnter() override;
    void onExit() override;

    bool showPlainSeconds = false;
    int32_t timerFormat = FULL;

private:
    std::string formatted(int64_t seconds) const;

    Countdown countdown;
    EndFn ended;
    engine::Text* text = nullptr;
    bool scheduled = false;
};
