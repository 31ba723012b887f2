/*
 * Keeps taps from landing on something that the player didn't mean to press. A closing popup
 * limits what a double tap may reach, a time stamp records when the game itself closed a popup,
 * and a layer among the toasts claims touches for a moment. The time stamp and the layer both rely
 * on engine::noticeMicros.
 */
#include "app_core/ui_core/DoubleTap.h"

#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/Popup.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/app/CatchUp.h"
#include "engine/core/Core.h"
#include "engine/input/KeyEvent.h"
#include "engine/input/Touch.h"
#include "engine/input/TouchDispatcher.h"

namespace {

std::optional<int64_t> closedByGameMicros;

// Blocks all taps and keys below it. If `mayClose` is set, keys and the top popup's close button still work.
class Shield : public engine::Layer {
public:
    bool mayClose = false;

    bool onTouchBegan(engine::Touch* touch, engine::TouchEvent*) override {
        Popup* popup = mayClose ? PopupManager::getInstance()->getTopPopup() : nullptr;
        const engine::Node* button = popup ? ZvUI::findOptional(popup, "close_button") : nullptr;
        // Returning true claims the touch. With a close button, only touches outside its bounds
        // are claimed, measured in the button's own coordinates.
        return !button || !engine::Rect{0, 0, button->size().width, button->size().height}.contains(
                              button->toLocal(touch->location()));
    }
    void onKeyReleased(int, engine::KeyEvent* event) override {
        if (!mayClose)
            event->stop();
    }
};

} // namespace

void ignoreDoubleTapBelow(const Popup* closing) {
    const engine::Node* nextCloseButton = nullptr;
    if (const engine::Node* layer = closing->parent())
        for (const auto& popup : layer->children()) {
            if (popup == closing)
                break;
            // Each pass overwrites the result, so the popup directly before `closing` decides,
            // even if it has no close button.
            nextCloseButton = ZvUI::findOptional(popup, "close_button");
        }
    engine::TouchDispatcher::instance().ignoreDoubleTap(nextCloseButton);
}

void noteClosedByGame() {
    closedByGameMicros = engine::clock().awakeMicros();
}

bool hasGameJustClosedPopup() {
    // Without a stored time the game hasn't closed any popup yet, and the answer is false.
    return closedByGameMicros && engine::clock().awakeMicros() - *closedByGameMicros < engine::noticeMicros;
}

void ignoreTapsForAMoment(bool mayClose) {
    const auto shield = engine::makeAndInit<Shield>();
    shield->mayClose = mayClose;
    shield->setTouchMode(engine::ETouchMode::SINGLE);
    shield->setKeysEnabled(true);
    // If a table opens the popup while it catches up with missed time, the player sees it only afterwards.
    shield->every(0, "end", [node = shield.get(), left = engine::noticeMicros / 1e6f](float dt) mutable {
        // `left` is in seconds and keeps its value between calls. During a catch-up the condition
        // stops early, so nothing is subtracted.
        if (!engine::CatchUp::isRunning() && (left -= dt) <= 0)
            node->removeFromParent();
    });
    BaseSceneManager::getInst()->getToastLayer()->addChild(shield);
}
