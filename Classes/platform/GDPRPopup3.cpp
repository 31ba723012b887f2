/*
 * Shows the consent form, stores the answer about analytics in GDPRConsentManager and has it
 * passed on to the device. The buttons that accept, refuse or confirm the check box end in save(),
 * which also closes the form; button_customize only switches from panel_1 to panel_2.
 */
#include "Classes/platform/GDPRPopup3.h"

#include "Classes/platform/GDPRConsentManager.h"
#include "Classes/platform/GDPRHelper.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/CheckBox.h"

namespace {

constexpr const char* analyticsKey = "analytics_storage";
constexpr const char* accepting[] = {"button_accept_all_1", "button_accept_all_2"};
constexpr const char* refusing[] = {"button_reject_all_1", "button_reject_all_2"};

} // namespace

engine::RefPtr<GDPRPopup3> GDPRPopup3::show() {
    GDPRHelper::getInstance().setConsentPopupShown();
    return open(create());
}

void GDPRPopup3::checkAndShowGDPRPopupForIOS() {
    if (AppConfig::Ins().getOSType() != 0)
        return;
    GDPRHelper& consent = GDPRHelper::getInstance();
    // The status must be looked up first: while it's -1, shouldShowGDPRPopup() returns false.
    consent.checkAndSetGDPRUserStatus();
    if (consent.shouldShowGDPRPopup())
        show();
}

bool GDPRPopup3::init() {
    if (!build("csd_resources/GDPRPopup3.csb", "scroll_view_1"))
        return false;
    ZvUI::findAndSetNodeVisible(bgNode, "panel_ios", false);
    ZvUI::findAndSetNodeVisible(bgNode, "panel_android", true);
    ZvUI::findAndSetNodeVisible(bgNode, "panel_2", false);

    // A reopened form starts with the stored answer; without a record the box is unchecked. The
    // callback then keeps analyticsChosen in step with the box, and button_pref saves it.
    analyticsChosen = GDPRConsentManager::getInstance().getConsentstatus(analyticsKey);
    if (auto* box = ZvUI::find<engine::CheckBox>(bgNode, "google_analytics_consent_check_box")) {
        box->setSelected(analyticsChosen);
        box->onEvent([this](engine::Widget*, int event) { analyticsChosen = event == engine::CheckBox::SELECTED; });
    }
    for (const char* button : {accepting[0], accepting[1], refusing[0], refusing[1], "button_customize", "button_pref"})
        attach(button);
    addPopAnimation(bgNode);
    ZvUI::initComExtensionRecursive(this);
    return true;
}

void GDPRPopup3::click(engine::Widget* sender, engine::ETouchPhase phase) {
    // openPolicy() stands last, so it's called only for a finished touch on a form that isn't
    // closing.
    if (phase != engine::ETouchPhase::ENDED || !sender || markedToClose() || openPolicy(sender))
        return;
    const std::string& name = sender->name();
    if (std::ranges::count(accepting, name)) {
        save(true);
    } else if (std::ranges::count(refusing, name)) {
        save(false);
    } else if (name == "button_pref") {
        save(analyticsChosen);
    } else if (name == "button_customize") {
        ZvUI::findAndSetNodeVisible(bgNode, "panel_1", false);
        ZvUI::findAndSetNodeVisible(bgNode, "panel_2", true);
    }
}

void GDPRPopup3::save(bool analytics) {
    GDPRConsentManager& consent = GDPRConsentManager::getInstance();
    // The record must be stored before takeActionBasedOnUserConsent(), which reads it back. It
    // holds only analytics_storage, so the three choices about advertisements are sent as false.
    consent.createFutureEventForGDPRUser({{analyticsKey, analytics}});
    consent.takeActionBasedOnUserConsent();
    close(true);
}
