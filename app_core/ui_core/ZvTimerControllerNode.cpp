/*
 * Drives a countdown and writes the remaining time into the parent text. run() reuses a timer that
 * the text already has or adds a new one. UpdateTimer() is the center: the frame check,
 * setRemainingTime() and setParent() all call it, and it updates the text or handles the end. The
 * frame check is scheduled when the countdown starts or the node enters the scene, and cancelled
 * when the time is up or the node leaves.
 */
#include "app_core/ui_core/ZvTimerControllerNode.h"

#include "app_core/text/Utils.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/core/Core.h"
#include "engine/widgets/Text.h"

namespace {

constexpr const char* tickTimer = "tick";

} // namespace

engine::RefPtr<ZvTimerControllerNode> ZvTimerControllerNode::create(int64_t seconds, EndFn onEnd, bool useServerTime) {
    const auto timer = engine::makeAndInit<ZvTimerControllerNode>();
    timer->ended = std::move(onEnd);
    timer->countdown = Countdown(useServerTime);
    timer->countdown.start(seconds);
    timer->scheduleIfRequired();
    return timer;
}

ZvTimerControllerNode* ZvTimerControllerNode::run(engine::Node* root, const std::string& textName, int64_t seconds,
                                                  EFormat format, EndFn onEnd, bool useServerTime) {
    return run(ZvUI::find<engine::Text>(root, textName), seconds, format, std::move(onEnd), useServerTime);
}

ZvTimerControllerNode* ZvTimerControllerNode::run(engine::Text* text, int64_t seconds, EFormat format, EndFn onEnd,
                                                  bool useServerTime) {
    if (!text)
        return nullptr;
    // Reuse the timer that is already there, since two timers in one text would overwrite each
    // other's output.
    for (const auto& child : text->children())
        if (auto* known = dynamic_cast<ZvTimerControllerNode*>(child.get())) {
            known->ended = std::move(onEnd);
            known->timerFormat = format;
            known->countdown = Countdown(useServerTime);
            known->countdown.start(seconds);
            known->scheduleIfRequired();
            // Shows the new time at once instead of in the next frame.
            known->UpdateTimer(0);
            return known;
        }
    const auto timer = create(seconds, std::move(onEnd), useServerTime);
    // Set the format before adding the timer, since setParent() already writes the first text.
    timer->timerFormat = format;
    text->addChild(timer);
    return timer;
}

void ZvTimerControllerNode::UpdateTimer(float) {
    const bool isTimeUp = countdown.tick();
    // While paused, the text keeps its last value and visibility, and the end isn't reported.
    if (countdown.isPaused())
        return;
    if (!countdown.isOver()) {
        showOrHideUI(true);
        // Setting a text recalculates its layout even if nothing changed.
        if (const std::string now = formatted(countdown.remaining()); text && text->string() != now)
            text->setString(now);
    } else if (isTimeUp) {
        showOrHideUI(false);
        // Stop before the callback. If the callback restarts the timer, stopping afterwards would
        // cancel the new frame check.
        unScheduleIfRunning();
        // A copy is called because the callback may replace `ended`, for example through run().
        // Nothing may use this object after the call, since the callback may remove it.
        if (const EndFn callback = ended)
            callback(this);
    }
}

std::string ZvTimerControllerNode::formatted(int64_t seconds) const {
    // The showPlainSeconds switch overrides timerFormat. A format without a test of its own here
    // is shown in full.
    if (showPlainSeconds || timerFormat == PLAIN_SECONDS)
        return Utils::int64ToString(seconds);
    if (timerFormat == THREE_ELEMENTS)
        return Utils::intSecondsToTimerStringLimitingToThreeElements(seconds);
    if (timerFormat == TWO_ELEMENTS)
        return Utils::intSecondsToTimerStringLimitingToTwoElements(seconds);
    return Utils::intSecondsToTimerString(seconds, true);
}

void ZvTimerControllerNode::setRemainingTime(int64_t seconds, bool force) {
    // With 12 seconds left, a call with 30 and no force keeps the 12. With 0 left, it starts 30. A
    // time of zero or less never starts a countdown, even with force.
    if (seconds > 0 && (force || countdown.remaining() < 1)) {
        countdown.start(seconds);
        scheduleIfRequired();
    }
    UpdateTimer(0);
}

void ZvTimerControllerNode::pauseTimer() {
    countdown.pause();
}

void ZvTimerControllerNode::resumeTimer() {
    countdown.resume();
}

void ZvTimerControllerNode::scheduleIfRequired() {
    // Sets the flag and tests its old value in one step, so repeated calls don't schedule a second
    // check.
    if (std::exchange(scheduled, true))
        return;
    // Check in every frame, so that all countdowns on the screen change in the same frame. If they changed in different
    // frames, the screen would be redrawn more often, which costs battery.
    every(0, tickTimer, [this](float dt) { UpdateTimer(dt); });
}

void ZvTimerControllerNode::unScheduleIfRunning() {
    if (std::exchange(scheduled, false))
        cancel(tickTimer);
}

void ZvTimerControllerNode::showOrHideUI(bool show) {
    if (!text)
        return;
    text->setVisible(show);
    if (text->parent())
        if (engine::Node* background = text->parent()->child("timer_bg"))
            background->setVisible(show);
}

void ZvTimerControllerNode::setParent(engine::Node* parent) {
    engine::Node::setParent(parent);
    // Becomes null when the timer is detached or the parent isn't a text, and the display code
    // then skips it.
    text = dynamic_cast<engine::Text*>(parent);
    if (!parent)
        return;
    if (!text)
        engine::log("ZvTimerControllerNode: parent must always be a text widget");
    UpdateTimer(0);
}

void ZvTimerControllerNode::removeFromParentAndCleanup(bool cleanup) {
    unScheduleIfRunning();
    engine::Node::removeFromParentAndCleanup(cleanup);
}

void ZvTimerControllerNode::onEnter() {
    // onExit() cancelled the frame check, so a countdown that is still running needs it again.
    if (!countdown.isPaused() && !countdown.isOver())
        scheduleIfRequired();
    engine::Node::onEnter();
}

void ZvTimerControllerNode::onExit() {
    unScheduleIfRunning();
    engine::Node::onExit();
}
