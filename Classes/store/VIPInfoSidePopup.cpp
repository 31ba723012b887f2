/*
 * Moves a panel between a place outside the left edge and one inside it. init() computes both
 * positions and starts the way in. The close button, the back key and a tap on the background all
 * lead to slideOut(), which closes the popup when the panel has left.
 */
#include "Classes/store/VIPInfoSidePopup.h"

#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/actions/Actions.h"
#include "engine/widgets/Button.h"

namespace {

constexpr uint8_t dimmerOpacity = 150;
constexpr float secondsIn = 0.5f;
constexpr float secondsOut = 0.3f;

} // namespace

engine::RefPtr<VIPInfoSidePopup> VIPInfoSidePopup::create() {
    return engine::makeAndInit<VIPInfoSidePopup>();
}

engine::RefPtr<VIPInfoSidePopup> VIPInfoSidePopup::show() {
    const auto popup = create();
    if (PopupManager* manager = PopupManager::getInstance(); popup && manager)
        manager->addPopup(popup);
    return popup;
}

bool VIPInfoSidePopup::init() {
    if (!initWithFile("csd_resources/VIPInfoSidePopup.csb", dimmerOpacity, {}))
        return false;
    // At the left edge of the screen, whatever its width.
    inPosition = {bgNode->size().width * bgNode->anchor().x, getPopUpPosition().y};
    // A panel 400 wide with its anchor at 0.5 rests at x = 200 and starts at x = -200, just out of
    // view.
    outPosition = {inPosition.x - bgNode->size().width, inPosition.y};
    slideIn();
    return true;
}

void VIPInfoSidePopup::refreshUIAndTranslations() {
    ZvUI::translateAndFit(rootNode);
}

void VIPInfoSidePopup::slideIn() {
    bgNode->setPosition(outPosition);
    bgNode->run(engine::easeOut(engine::moveTo(secondsIn, inPosition), 2));
}

void VIPInfoSidePopup::slideOut() {
    // Later requests are ignored, so close() is called once.
    if (std::exchange(slidingOut, true))
        return;
    bgNode->stopAll();
    // If the panel was still on its way in, it jumps to its resting place first.
    bgNode->setPosition(inPosition);
    bgNode->run(engine::sequence(engine::moveTo(secondsOut, outPosition), engine::call([this] { close(true); })));
}

void VIPInfoSidePopup::click(engine::Widget* sender, engine::ETouchPhase phase) {
    if (phase == engine::ETouchPhase::ENDED && sender && sender == closeButton)
        slideOut();
}
