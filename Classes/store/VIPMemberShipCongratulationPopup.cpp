/*
 * Loads the scene file through StorePopup, then sets the opening sound and starts the scene's
 * "animation0". show() also hands the popup to the PopupManager.
 */
#include "Classes/store/VIPMemberShipCongratulationPopup.h"

#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"

namespace {

constexpr const char* sceneFile = "csd_resources/VIPMemberShipCongratulationPopup.csb";
constexpr uint8_t dimmerOpacity = 230;

} // namespace

engine::RefPtr<VIPMemberShipCongratulationPopup> VIPMemberShipCongratulationPopup::create() {
    return engine::makeAndInit<VIPMemberShipCongratulationPopup>();
}

engine::RefPtr<VIPMemberShipCongratulationPopup> VIPMemberShipCongratulationPopup::show() {
    const auto popup = create();
    // Without a manager, the popup is returned but not added.
    if (PopupManager* manager = PopupManager::getInstance(); popup && manager)
        manager->addPopup(popup);
    return popup;
}

bool VIPMemberShipCongratulationPopup::init() {
    if (!initWithFile(sceneFile, dimmerOpacity, {}))
        return false;
    setPopupOpenSound("csd_resources/sounds_v2/you_won.mp3");
    // Has to come after initWithFile(), which creates rootNode.
    ZvUI::runRepeatOrNonRepeatAnim(rootNode, sceneFile, false, true, "", "animation0");
    return true;
}
