/*
 * Puts a dimmed background and a scene file into the popup and sends the touches of its buttons to
 * the virtual click(). A derived popup calls initWithFile() from its own init() and has to stop if
 * that returns false, because bgNode may then be null. After success, rootNode, bgNode and
 * closeButton are set for the derived class to use.
 */
#include "Classes/store/StorePopup.h"

#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Button.h"

bool StorePopup::initWithFile(const std::string& csbPath, uint8_t dimmerOpacity,
                              std::initializer_list<const char*> buttons) {
    hasBackground = false;
    if (!initWithBG("csd_resources/ui/popup/background_small.png", false, ""))
        return false;
    setBGLayerOpacity(dimmerOpacity);
    rootNode = ZvUI::createNodeFromTessel(csbPath);
    bgNode = ZvUI::findNodeWithName(rootNode, "bg", false);
    if (!bgNode)
        return false;
    rootNode->setNormalizedPosition({0, 0});
    addChild(rootNode);
    bgNode->setPosition(getPopUpPosition());
    ZvUI::translateAndFit(rootNode);

    // The check for closing is made at every touch, not when the button is attached.
    const auto attach = [this](const char* buttonName) {
        return ZvUI::findAndAttachTesselButtonV2(bgNode, buttonName,
                                                 [this](engine::Widget* sender, engine::ETouchPhase phase) {
                                                     if (!markedToClose())
                                                         click(sender, phase);
                                                 });
    };
    std::ranges::for_each(buttons, attach);
    // Its touches go through click() too, so an override can recognize it by comparing the sender
    // with closeButton.
    closeButton = attach("close_button");
    return true;
}
