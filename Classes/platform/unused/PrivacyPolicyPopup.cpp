/*
 * Builds the popup from its layout and lays a web view over the node "webviewbg", which marks the
 * place and size for the page.
 */
#include "Classes/platform/unused/PrivacyPolicyPopup.h"

#include "app_core/http/ServerRestAPI.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/device/WebView.h"
#include "engine/widgets/Button.h"

engine::RefPtr<PrivacyPolicyPopup> PrivacyPolicyPopup::show() {
    return open(create());
}

bool PrivacyPolicyPopup::init() {
    if (!build("csd_resources/PrivacyPolicyPopup.csb"))
        return false;
    const engine::Node* frame = ZvUI::findNodeWithName(bgNode, "webviewbg");
    // Without the frame there is no place for the page, so the popup fails to initialise.
    if (!frame)
        return false;
    closeButton = attach("close_button");

    const auto page = engine::WebView::create();
    page->setPosition(frame->position());
    page->setSize(frame->size());
    page->setScalesPageToFit(true);
    page->loadUrl(ServerRestAPI::getInstance().getPrivacyPolicyURL());
    bgNode->addChild(page);
    return true;
}
