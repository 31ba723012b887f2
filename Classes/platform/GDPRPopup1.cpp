/*
 * Asks about personalised advertisements, stores the answer in GDPRHelper and leads on to
 * GDPRPopup2. show() sets the mark for a shown consent popup before it creates the popup, so
 * shouldShowGDPRPopup() returns false from then on.
 */
#include "Classes/platform/GDPRPopup1.h"

#include "Classes/platform/GDPRHelper.h"
#include "Classes/platform/GDPRPopup2.h"
#include "app_core/ui_core/PopupManager.h"

engine::RefPtr<GDPRPopup1> GDPRPopup1::show() {
    GDPRHelper::getInstance().setConsentPopupShown();
    const auto popup = create();
    if (PopupManager* manager = PopupManager::getInstance(); popup && manager)
        manager->addPopup(popup);
    return popup;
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
    if (phase != engine::ETouchPhase::ENDED || !sender || markedToClose())
        return;
    // Any sender other than button_yes counts as a refusal.
    GDPRHelper::getInstance().onPersonalizedAdsResponse(sender->name() == "button_yes");
    GDPRPopup2::show();
    close(true);
}
