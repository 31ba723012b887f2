#pragma once

#include "app_core/ui_core/Countdown.h"
#include "engine/nodes/Node.h"

namespace engine {
class Text;
}

// Shows a countdown in its parent, a text. When the time is up, it hides the text and its sibling "timer_bg", stops and
// then calls the callback, which may restart or remove it.
class ZvTimerControllerNode : public engine::Node {
public:
    using EndFn = std::function<void(ZvTimerControllerNode*)>;

    // The first three formats are 01d:02h:03m, 02h:03m and 01d:02:03:04.
    enum EFormat : int32_t { THREE_ELEMENTS = 0, TWO_ELEMENTS = 1, FULL = 2, PLAIN_SECONDS = 3 };

    static engine::RefPtr<ZvTimerControllerNode> create(int64_t seconds, EndFn onEnd, bool useServerTime);

    // Starts a countdown in the text, or restarts the one that it already has. Uses the server's time by default.
    // Returns null if there is no text.
    static ZvTimerControllerNode* run(engine::Node* root, const std::string& textName, int64_t seconds,
                                      EFormat format = FULL, EndFn onEnd = nullptr, bool useServerTime = true);
    static ZvTimerControllerNode* run(engine::Text* text, int64_t seconds, EFormat format = FULL, EndFn onEnd = nullptr,
                                      bool useServerTime = true);

    // Restarts the countdown if it is over or `force` is set, and updates the text in any case.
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
