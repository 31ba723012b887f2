/*
 * Shows the privacy policy in a web view that is laid over a placeholder in the popup's scene
 * file. show() creates the popup and hands it to PopupManager, while init() builds the layout and
 * starts loading the page.
 */
#include "Classes/platform/PrivacyPolicyPopup.h"

#include "app_core/ServerRestAPI.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/device/WebView.h"
#include "engine/widgets/Button.h"

engine::RefPtr<PrivacyPolicyPopup> PrivacyPolicyPopup::show() {
    const auto popup = create();
    // Without a manager the popup is still returned, but it isn't opened.
    if (PopupManager* manager = PopupManager::getInstance(); popup && manager)
        manager->addPopup(popup);
    return popup;
}

bool PrivacyPolicyPopup::init() {
    hasBackground = false;
    if (!initWithBG("csd_resources/ui/popup/background_small.png", false, ""))
        return false;
    const auto root = ZvUI::createNodeFromTessel("csd_resources/PrivacyPolicyPopup.csb");
    engine::Node* bgNode = ZvUI::findNodeWithName(root, "bg", false);
    const engine::Node* frame = ZvUI::findNodeWithName(bgNode, "webviewbg");
    // The placeholder gives the web view its place and size, so the popup can't be built without
    // it.
    if (!frame)
        return false;
    root->setNormalizedPosition({0, 0});
    addChild(root);
    bgNode->setPosition(getPopUpPosition());
    ZvUI::translateAndFit(bgNode);
    closeButton = ZvUI::findAndAttachTesselButtonV2(
        bgNode, "close_button", [this](engine::Widget* sender, engine::ETouchPhase phase) { click(sender, phase); });

    const auto page = engine::WebView::create();
    // The web view becomes a child of `bgNode`, so it follows the popup's position and scale.
    page->setPosition(frame->position());
    page->setSize(frame->size());
    page->setScalesPageToFit(true);
    page->loadUrl(ServerRestAPI::getInstance().getPrivacyPolicyURL());
    bgNode->addChild(page);
    return true;
}
