/*
 * Builds the form from its layout; a finished tap on either button passes on the answer, opens the
 * second step and closes this one.
 */
#include "Classes/platform/unused/GDPRPopup1.h"

#include "Classes/platform/GDPRHelper.h"
#include "Classes/platform/unused/GDPRPopup2.h"

engine::RefPtr<GDPRPopup1> GDPRPopup1::show() {
    GDPRHelper::getInstance().setConsentPopupShown();
    return open(create());
}

bool GDPRPopup1::init() {
    if (!build("csd_resources/GDPRPopup1.csb", "scroll_view"))
        return false;
    attach("button_yes");
    attach("button_no");
    addPopAnimation(bgNode);
    return true;
}

void GDPRPopup1::click(engine::Widget* sender, engine::ETouchPhase phase) {
    // Once the popup is closing, a second tap must not answer again or open another GDPRPopup2.
    if (phase != engine::ETouchPhase::ENDED || !sender || markedToClose())
        return;
    GDPRHelper::getInstance().onPersonalizedAdsResponse(sender->name() == "button_yes");
    GDPRPopup2::show();
    close(true);
}
