#include "app_core/ui_core/DoubleTap.h"

#include "app_core/settings/AppConfig.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/Popup.h"
#include "app_core/ui_core/TouchEatingLayer.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/actions/Actions.h"
#include "engine/core/Core.h"
#include "engine/input/TouchDispatcher.h"

namespace {

std::optional<int64_t> closedByGameMicros;

} // namespace

void ignoreDoubleTapBelow(const Popup* closing) {
    const engine::Node* nextCloseButton = nullptr;
    if (const engine::Node* layer = closing->parent())
        for (const auto& popup : layer->children()) {
            if (popup == closing)
                break;
            nextCloseButton = ZvUI::findOptional(popup, "close_button");
        }
    engine::TouchDispatcher::instance().ignoreDoubleTap(nextCloseButton);
}

void noteClosedByGame() {
    closedByGameMicros = engine::clock().awakeMicros();
}

bool hasGameJustClosedPopup() {
    return closedByGameMicros && engine::clock().awakeMicros() - *closedByGameMicros < engine::noticeMicros;
}

void ignoreTapsForAMoment() {
    const engine::Size screen = AppConfig::Ins().screenSize;
    const auto shield = TouchEatingLayer::create({0, 0, 0, 0}, screen.width, screen.height);
    shield->run(engine::sequence(engine::delay(engine::noticeMicros / 1e6f), engine::removeSelf()));
    BaseSceneManager::getInst()->getToastLayer()->addChild(shield);
}
