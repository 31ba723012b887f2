/*
 * Shows the scene that belongs to a game variation, sliding in from the right and out again.
 * init() loads the scene, connects both buttons to click() and computes the two end positions
 * before it starts slideIn(). click() lets only the first tap start slideOut(), which closes the
 * popup when the movement has ended.
 */
#include "Classes/lobby/unused/GameVariationInfoPopup.h"

#include "app_core/settings/AppConfig.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/actions/Actions.h"
#include "engine/widgets/Button.h"

engine::RefPtr<GameVariationInfoPopup> GameVariationInfoPopup::create(EGameVariation variation) {
    const auto popup = engine::make<GameVariationInfoPopup>();
    return popup->init(variation) ? popup : nullptr;
}

engine::RefPtr<GameVariationInfoPopup> GameVariationInfoPopup::show(EGameVariation variation) {
    const auto popup = create(variation);
    // Without a manager, the popup is returned but not shown.
    if (PopupManager* manager = PopupManager::getInstance(); popup && manager)
        manager->addPopup(popup);
    return popup;
}

bool GameVariationInfoPopup::init(EGameVariation variation) {
    hasBackground = false;
    if (!initWithBG("csd_resources/ui/popup/background_small.png", false, ""))
        return false;
    // The variation's name is part of the file name, so each variation that is passed here needs a
    // scene of its own.
    const auto root =
        ZvUI::createNodeFromTessel("csd_resources/GameVariationInfo_" + EGameVariation_toString(variation) + ".csb");
    bgNode = ZvUI::findNodeWithName(root, "bg", false);
    // Everything below uses `bgNode` unchecked, so a scene without a "bg" node makes create()
    // return null.
    if (!bgNode)
        return false;
    root->setNormalizedPosition({0, 0});
    addChild(root);
    // Hide the table's limits and show the OK button. The popup at the tables uses the same scene file, but does the
    // opposite.
    ZvUI::findAndSetNodeVisible(bgNode, "limits", false);
    ZvUI::findAndSetNodeVisible(bgNode, "location_name", false);
    ZvUI::findAndSetNodeVisible(bgNode, "ok_button", true);
    ZvUI::translateAndFit(bgNode);
    for (const char* button : {"ok_button", "close_button"})
        ZvUI::findAndAttachTesselButtonV2(
            bgNode, button, [this](engine::Widget* sender, engine::ETouchPhase phase) { click(sender, phase); });

    const engine::Size screen = AppConfig::Ins().screenSize;
    inPosition = {screen.width / 2, screen.height / 2};
    // One screen width to the right, at the height that the scene gives the node. Read that height
    // before slideIn() moves the node.
    outPosition = {getPopUpPosition().x + screen.width, bgNode->position().y};
    slideIn();
    return true;
}

void GameVariationInfoPopup::slideIn() {
    bgNode->setPosition(outPosition);
    bgNode->run(engine::easeOut(engine::moveTo(0.5f, inPosition), 2));
}

void GameVariationInfoPopup::slideOut() {
    // The player can tap while the popup is still sliding in. Stop that movement, or both would
    // move the node at once, and start from the middle in any case.
    bgNode->stopAll();
    bgNode->setPosition(inPosition);
    bgNode->run(engine::sequence(engine::moveTo(0.3f, outPosition), engine::call([this] { close(true); })));
}

void GameVariationInfoPopup::click(engine::Widget*, engine::ETouchPhase phase) {
    if (phase != engine::ETouchPhase::ENDED || slidingOut || markedToClose())
        return;
    // Set this before the slide, because the popup isn't closed until the slide ends. A second tap
    // would otherwise put it back in the middle and start over.
    slidingOut = true;
    slideOut();
}
