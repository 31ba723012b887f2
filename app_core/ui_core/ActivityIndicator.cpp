/*
 * Shows one waiting popup at a time and remembers it in `current`, which show() sets and hide()
 * clears. show() removes the old indicator, builds a new one with create(), starts its time limit
 * and hands it to the PopupManager. An indicator made directly with create() has no time limit and
 * isn't found by hide().
 */
#include "app_core/ui_core/ActivityIndicator.h"

#include "app_core/ui_core/ActivityIndicatorNode.h"
#include "app_core/ui_core/PopupManager.h"
#include "engine/input/KeyEvent.h"

namespace {

// Doesn't own the indicator, so the destructor and dropCallbacks() must clear it too, or hide()
// would use a dead object.
ActivityIndicator* current = nullptr;

constexpr uint8_t dimmerOpacity = 200;

} // namespace

engine::RefPtr<ActivityIndicator> ActivityIndicator::show(const std::string& text, float delay) {
    // Must be read before hide(), which clears `current`.
    const bool replaces = current != nullptr;
    hide();
    const auto indicator = create(text);
    if (!indicator)
        return nullptr;
    // The first indicator opens without a sound, a replacement with one.
    if (!replaces)
        indicator->setPopupOpenSound("");
    current = indicator;
    // Counts from this call, so a delay uses up part of it: with a delay of 5 seconds, the
    // indicator is visible for at most 25.
    indicator->once(longestSeconds, "patience", [self = indicator.get()](float) { self->close(false); });
    if (PopupManager* manager = PopupManager::getInstance())
        manager->addPopup(indicator);
    if (delay > 0) {
        indicator->setVisible(false);
        indicator->once(delay, "delay", [self = indicator.get()](float) { self->setVisible(true); });
    }
    return indicator;
}

void ActivityIndicator::hide() {
    // Clears `current` before stash(), so that code run by stash() no longer finds the old
    // indicator.
    if (ActivityIndicator* old = std::exchange(current, nullptr))
        old->stash();
}

engine::RefPtr<ActivityIndicator> ActivityIndicator::create(const std::string& text) {
    const auto indicator = engine::make<ActivityIndicator>();
    indicator->hasBackground = false;
    indicator->showCloseButton = false;
    indicator->logScreenChange = false;
    if (!indicator->init())
        return nullptr;
    const auto ring = ActivityIndicatorNode::create(text);
    ring->setPosition(indicator->size().width / 2, indicator->size().height / 2);
    indicator->addChild(ring);
    indicator->ring = ring;
    indicator->setBGLayerOpacity(dimmerOpacity);
    return indicator;
}

ActivityIndicator::~ActivityIndicator() {
    if (current == this)
        current = nullptr;
}

void ActivityIndicator::dropCallbacks() {
    Popup::dropCallbacks();
    if (current == this)
        current = nullptr;
}

// Needs the ring, which create() sets after init().
void ActivityIndicator::startSpin() {
    ring->startSpin();
}

void ActivityIndicator::stopSpin() {
    ring->stopSpin();
}

// Stops the event for every key, not only the back key.
void ActivityIndicator::onKeyReleased(int, engine::KeyEvent* event) {
    event->stop();
}
