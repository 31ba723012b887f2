/*
 * Builds the form from its layout; a finished tap either opens a policy, gives the general consent
 * or leads back to the first step.
 */
#include "Classes/platform/unused/GDPRPopup2.h"

#include "Classes/platform/GDPRHelper.h"
#include "Classes/platform/unused/GDPRPopup1.h"
#include "app_core/ui_core/ZvUI.h"

engine::RefPtr<GDPRPopup2> GDPRPopup2::show() {
    GDPRHelper::getInstance().setConsentPopupShown();
    return open(create());
}

bool GDPRPopup2::init() {
    if (!build("csd_resources/GDPRPopup2.csb", "scroll_view"))
        return false;
    attach("button_agree");
    attach("button_back");
    addPopAnimation(bgNode);
    ZvUI::initComExtensionRecursive(this);
    return true;
}

void GDPRPopup2::click(engine::Widget* sender, engine::ETouchPhase phase) {
    // openPolicy is tested last, so a policy can't open on an unfinished touch or while the popup
    // is closing.
    if (phase != engine::ETouchPhase::ENDED || !sender || markedToClose() || openPolicy(sender))
        return;
    if (sender->name() == "button_agree")
        GDPRHelper::getInstance().onGeneralConsentResponse(true);
    else
        GDPRPopup1::show();
    close(true);
}
