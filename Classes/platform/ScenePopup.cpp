/*
 * Builds popups from a scene file for derived classes. build() must succeed before attach() is
 * called, because attach() searches for buttons in the `bgNode` that build() finds.
 */
#include "Classes/platform/ScenePopup.h"

#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Button.h"

bool ScenePopup::build(const std::string& sceneFile) {
    hasBackground = false;
    if (!initWithBG("csd_resources/ui/popup/background_small.png", false, ""))
        return false;
    const auto root = ZvUI::createNodeFromTessel(sceneFile);
    bgNode = ZvUI::findNodeWithName(root, "bg", false);
    // Checked before the layout is added, so a failed build leaves none of it in the popup.
    if (!bgNode)
        return false;
    root->setNormalizedPosition({0, 0});
    addChild(root);
    bgNode->setPosition(getPopUpPosition());
    ZvUI::translateAndFit(bgNode);
    return true;
}

// Every button attached here reports to click(), so a derived class can handle them all in one
// override.
engine::Button* ScenePopup::attach(const std::string& button) {
    return ZvUI::findAndAttachTesselButtonV2(
        bgNode, button, [this](engine::Widget* sender, engine::ETouchPhase phase) { click(sender, phase); });
}

void ScenePopup::add(const engine::RefPtr<Popup>& popup) {
    if (PopupManager* manager = PopupManager::getInstance())
        manager->addPopup(popup);
}
