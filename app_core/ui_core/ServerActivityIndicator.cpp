/*
 * Shows a spinner popup until data of the awaited type, an error or the timeout settles the wait.
 * show() builds the indicator, makes it the current one and hands it to the popup manager;
 * create() starts the timer and the listener, which both lead to finish(). The flag `waiting` lets
 * only the first outcome through, and closing or a scene change clears it, so that nothing is
 * reported afterwards.
 */
#include "app_core/ui_core/ServerActivityIndicator.h"

#include "app_core/events/SignalManager.h"
#include "app_core/http/RestAPIDataState.h"
#include "app_core/ui_core/ActivityIndicatorNode.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvSignalConnectionControllerNode.h"
#include "engine/input/KeyEvent.h"

namespace {

// Not owning. An indicator clears it when it closes, drops its callbacks or is destroyed, but only
// while it still points to that indicator.
ServerActivityIndicator* current = nullptr;

constexpr float defaultTimeout = 5;

} // namespace

engine::RefPtr<ServerActivityIndicator> ServerActivityIndicator::show(int32_t dataType, const std::string& text,
                                                                      ResultFn onResult) {
    return show(dataType, text, defaultTimeout, std::move(onResult));
}

engine::RefPtr<ServerActivityIndicator> ServerActivityIndicator::show(int32_t dataType, const std::string& text,
                                                                      float timeout, ResultFn onResult) {
    // Cleared before the old indicator is stashed, so that `current` doesn't refer to the one on
    // its way out.
    if (ServerActivityIndicator* old = std::exchange(current, nullptr))
        old->stash();
    const auto indicator = create(dataType, text, timeout, std::move(onResult));
    current = indicator;
    if (PopupManager* manager = PopupManager::getInstance())
        manager->addPopup(indicator);
    return indicator;
}

void ServerActivityIndicator::hide() {
    if (current)
        current->close(false);
}

engine::RefPtr<ServerActivityIndicator> ServerActivityIndicator::create(int32_t dataType, const std::string& text,
                                                                        float timeout, ResultFn onResult) {
    const auto indicator = engine::make<ServerActivityIndicator>();
    indicator->hasBackground = false;
    indicator->showCloseButton = false;
    if (!indicator->init())
        return nullptr;
    indicator->setPopupOpenSound("");
    const auto ring = ActivityIndicatorNode::create(text);
    ring->setPosition(indicator->size().width / 2, indicator->size().height / 2);
    indicator->addChild(ring);
    indicator->ring = ring;

    indicator->dataType = dataType;
    indicator->result = std::move(onResult);
    indicator->waiting = true;
    ServerActivityIndicator* self = indicator;
    self->once(timeout, "timeout", [self](float) { self->finish(RESULT::TIMED_OUT); });
    ZvSignalConnectionControllerNode::listen(self, SignalManager::onRestServerDataChange,
                                             [self](const RestAPIDataState& state) {
                                                 if (self->waiting && state.dataType == self->dataType)
                                                     self->onRelevantServerResponse(state);
                                             });
    return indicator;
}

ServerActivityIndicator::~ServerActivityIndicator() {
    if (current == this)
        current = nullptr;
}

// A state that is neither ready nor failed leaves the indicator waiting for the next change or the
// timeout.
void ServerActivityIndicator::onRelevantServerResponse(const RestAPIDataState& state) {
    if (state.isDataReady())
        finish(RESULT::DATA_READY);
    else if (state.didErrorOccur())
        finish(RESULT::DATA_ERROR);
}

// Reports the outcome and closes the indicator. Only the first outcome is reported.
void ServerActivityIndicator::finish(RESULT outcome) {
    if (!std::exchange(waiting, false))
        return;
    // Moved out of the member first, so the function stays valid while it runs even if
    // dropCallbacks() clears the member meanwhile.
    if (const ResultFn callback = std::exchange(result, nullptr))
        callback(this, outcome);
    close(false);
}

void ServerActivityIndicator::close(bool playSound) {
    waiting = false;
    Popup::close(playSound);
    // The callback in finish() may already have shown another indicator; then `current` points to
    // that one and must stay, or hide() would no longer reach it.
    if (current == this)
        current = nullptr;
}

// If the scene changes before there is a result, the callback must not be called any more.
void ServerActivityIndicator::dropCallbacks() {
    Popup::dropCallbacks();
    waiting = false;
    result = nullptr;
    if (current == this)
        current = nullptr;
}

void ServerActivityIndicator::startSpin() {
    ring->startSpin();
}

void ServerActivityIndicator::stopSpin() {
    ring->stopSpin();
}

void ServerActivityIndicator::onKeyReleased(int, engine::KeyEvent* event) {
    event->stop();
}
