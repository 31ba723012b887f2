/*
 * Prepares a popup with a scrolling text and links to privacy policies. Building it loads the
 * scene, schedules the scroll hint and attaches those policy buttons that the scene contains. A
 * later tap is matched to the same table by button name, so a new policy needs only a new row.
 */
#include "Classes/platform/ConsentPopup.h"

#include "Classes/platform/WebPages.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"

namespace {

// When the popup opens, its text scrolls once, to show that it continues below.
constexpr float hintDelay = 0.1f;
constexpr float hintSeconds = 2;

struct Policy {
    const char* button;
    // URL of the policy, or null for the app's own policy.
    const char* address;
};
constexpr Policy policies[] = {
    {"button_readmore_google", "https://policies.google.com/privacy"},
    {"button_readmore_facebook", "https://www.facebook.com/privacy/policy"},
    {"button_readmore_onesignal", "https://onesignal.com/privacy_policy"},
    {"button_readmore_appsflyer", "https://www.appsflyer.com/legal/services-privacy-policy"},
    {"button_readmore_app_policy", nullptr},
};

} // namespace

bool ConsentPopup::build(const std::string& sceneFile, const std::string& scrollView) {
    if (!ScenePopup::build(sceneFile))
        return false;
    if (const engine::RefPtr<engine::ScrollView> text = ZvUI::find<engine::ScrollView>(bgNode, scrollView)) {
        text->scrollTo(100);
        // The jump to the end comes first, so that this delayed scroll has a distance to cover.
        // The captured pointer keeps the text alive until the callback has run.
        once(hintDelay, "hint", [text](float) { text->scrollTo(0, hintSeconds, true); });
    }
    for (const Policy& policy : policies)
        if (ZvUI::findOptional(bgNode, policy.button))
            attach(policy.button);
    return true;
}

bool ConsentPopup::openPolicy(const engine::Widget* sender) {
    const auto* policy = std::ranges::find_if(policies, [&](const Policy& p) { return sender->name() == p.button; });
    if (policy == std::end(policies))
        return false;
    // The app's own address is read from the configuration at the time of the tap.
    openWebPage(policy->address ? policy->address : AppConfig::Ins().privacy_policy_url);
    return true;
}
