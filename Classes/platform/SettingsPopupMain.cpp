/*
 * Builds the settings popup by choosing one bottom panel for the edition and the player's GDPR
 * status, then connecting its buttons and the shared controls. Taps arrive in click(), which
 * offers them to the controls first and then looks up the button's name in a table of actions.
 * Whatever changes a setting or the login ends in refreshUIAndTranslations(), which redraws the
 * controls from the stored values. Choosing a language closes the popup, and the lobby is loaded
 * again once it has slid out.
 */
#include "Classes/platform/SettingsPopupMain.h"

#include "Classes/platform/FacebookHelper.h"
#include "Classes/platform/GDPRHelper.h"
#include "Classes/platform/GDPRPopup3.h"
#include "Classes/platform/UserDataDeletionPopup.h"
#include "Classes/platform/WebPages.h"
#include "Classes/ui/Destinations.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/AppSettings.h"
#include "app_core/settings/Editions.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/SceneEnum.h"
#include "app_core/ui_core/ZvAnimationUtils.h"
#include "app_core/ui_core/ZvSignalConnectionControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "zvui/GenericTwoButtonPopupV2.h"
#include "zvui/PopupButton.h"

namespace {

constexpr float middleOfPanel = 460;

// Versions of the bottom panel. Only one of them is visible, depending on the edition and on whether the GDPR applies.
constexpr const char* panels[] = {"bottom_panel", "bottom_panel_FB", "bottom_panel_FB_GDPR", "bottom_panel_GDPR"};

constexpr const char* safeChatQuestion =
    "Disabling 'safe chat' removes restrictions on messaging, potentially\nexposing you to inappropriate language from "
    "other players.\nAre you sure you want to proceed?";
constexpr float questionScale = 1.15f;

void openAnswers() {
    zvui::GenericTwoButtonPopupV2::showTextOnlyPopup(isTeenPattiEdition() ? "csd_resources/faq_popup_teenpatti.csb"
                                                                          : "csd_resources/faq_popup.csb",
                                                     PopupIDs::FAQ_POPUP);
}

// Ties a button's name in the scene file to its action. The table is used twice, to connect the
// buttons and to find the action for a tap, so a new button that needs nothing else takes just one
// entry. The actions are plain function pointers, so their lambdas can't capture anything.
struct PanelButton {
    const char* name;
    void (*open)();
};
constexpr PanelButton panelButtons[] = {
    {"invite_button", [] { Destinations::open(EDestination::SHARE_REFERRAL); }},
    {"faq_button", openAnswers},
    {"terms_button", [] { openWebPage(AppConfig::Ins().privacy_policy_url); }},
    {"consent_button", [] { GDPRPopup3::show(); }},
    {"account_delete_button", [] { UserDataDeletionPopup::show(); }},
};

} // namespace

engine::RefPtr<SettingsPopupMain> SettingsPopupMain::show() {
    return PopupManager::open(create(), PopupIDs::SETTINGS_MAIN_POPUP);
}

bool SettingsPopupMain::init() {
    if (!SlideInPopup::init())
        return false;
    setBGLayerOpacity(0);
    return true;
}

void SettingsPopupMain::onEnter() {
    // A login or logout may finish long after the tap that started it, or start elsewhere, so the
    // buttons are also updated when the signals arrive.
    ZvSignalConnectionControllerNode::listen(this, SignalManager::onFacebookLogin,
                                             [this] { refreshUIAndTranslations(); });
    ZvSignalConnectionControllerNode::listen(this, SignalManager::onFacebookLogout,
                                             [this] { refreshUIAndTranslations(); });
    SlideInPopup::onEnter();
}

std::string SettingsPopupMain::getCSBFilePath() {
    return isTeenPattiEdition() ? "csd_resources/SettingsPopupMain_teenpatti.csb"
                                : "csd_resources/SettingsPopupMain_poker.csb";
}

SlideInPopup::AnimationCSBSpecs SettingsPopupMain::getSlideInOutAnimPaths() {
    return {getCSBFilePath(), "center_pop_in", "center_pop_out"};
}

void SettingsPopupMain::setInAndOutPositions() {
    // Both positions are the same, so the popup doesn't travel across the screen, and the pop
    // animations alone bring it in and out. On a screen 1280 wide, x is 640, while y stays as in
    // the scene file.
    const engine::Vec2 middle{AppConfig::Ins().screenSize.width / 2, bgNode->position().y};
    setInOutPosition(middle, middle);
}

void SettingsPopupMain::extractElementsFromCSB() {
    // Hide every version first, so that the visibility saved in the scene file doesn't matter.
    for (const char* panel : panels)
        ZvUI::findAndSetNodeVisible(bgNode, panel, false);
    // The edition decides first. Teen Patti has one panel whether or not the GDPR applies, and
    // other editions get the second panel without the GDPR and the third with it.
    engine::Node* panel = ZvUI::findNodeWithName(bgNode, isTeenPattiEdition()                        ? panels[0]
                                                         : GDPRHelper::getInstance().isNonGDPRUser() ? panels[1]
                                                                                                     : panels[2]);
    if (panel)
        panel->setVisible(true);
    // Searches just the chosen panel, so buttons in the hidden ones aren't connected. Returns null
    // for a button that this panel lacks, which attachLogin() accepts.
    const auto attach = [this, panel](const char* name) {
        auto* button = ZvUI::findOptional<engine::Button>(panel, name);
        if (button)
            ZvUI::attachTesselButton(
                button, [this](engine::Widget* sender, engine::ETouchPhase phase) { clickBase(sender, phase); });
        return button;
    };
    for (const PanelButton& each : panelButtons)
        attach(each.name);
    // Players who were never asked for their consent can't withdraw it.
    if (GDPRHelper::getInstance().isNonGDPRUser())
        if (engine::Node* consent = ZvUI::findOptional(panel, "consent_button")) {
            consent->setVisible(false);
            // In the Teen Patti edition, the button for deleting the account is next to the hidden one, so centre it.
            if (engine::Node* deletion = ZvUI::findOptional(panel, "account_delete_button"))
                deletion->setPositionX(middleOfPanel);
        }
    engine::Button* login = attach("fblogin");
    controls.attachLogin(login, attach("fblogout"));

    // The handlers below outlive this method, but capturing the reference is fine, since it refers
    // to the single settings object and not to a local copy.
    AppSettings& settings = AppSettings::getInstance();
    // Safe chat goes through setSafeChat(), because turning it off needs the player's
    // confirmation. The other switches are saved directly.
    controls.attach(
        bgNode,
        {SettingsControls::sound,
         SettingsControls::music,
         SettingsControls::vibration,
         {"safe_chat_check_box", [&settings] { return settings.isSafeChatOn(); }, [this](bool on) { setSafeChat(on); }},
         {"auto_topoff_check_box", [&settings] { return settings.isAutoBuyInOn(); },
          [&settings](bool on) { settings.setIsAutoBuyInOn(on); }}},
        [this] {
            // Set the flag before sliding out, since onSlideOutComplete() reads it. The refresh in
            // between clears the checkbox of the previous language.
            languageChanged = true;
            refreshUIAndTranslations();
            slideOut();
        });
}

void SettingsPopupMain::refreshUIAndTranslations() {
    controls.refresh();
    FacebookHelper& login = FacebookHelper::Ins();
    // At most one of the two buttons is visible. With the SDK enabled and the player logged in,
    // it's the logout button, and with the SDK disabled, neither.
    controls.showLogin(login.isFacebookSDKEnabled() && !login.isLoggedIn(),
                       login.isFacebookSDKEnabled() && login.isLoggedIn());
    SlideInPopup::refreshUIAndTranslations();
}

// Turns safe chat on or off. Before turning it off, warns the player.
void SettingsPopupMain::setSafeChat(bool on) {
    AppSettings& settings = AppSettings::getInstance();
    if (on)
        return settings.setIsSafeChatOn(true);
    // The answer comes later, so its handler holds a reference that keeps this popup alive until
    // then, even if it has been closed.
    const auto question = zvui::GenericTwoButtonPopupV2::show(
        {.title = "SAFE CHAT!", .text = safeChatQuestion, .left = "YES", .right = "CANCEL"},
        [self = engine::RefPtr<SettingsPopupMain>(this), &settings](engine::Widget* button) {
            // Just the left button, YES, turns safe chat off. The tap has already cleared the
            // checkbox, so after CANCEL the refresh selects it again.
            settings.setIsSafeChatOn(button->tag() != zvui::PopupButton::LEFT);
            self->refreshUIAndTranslations();
        });
    // Without the question nothing was saved, but the checkbox is already cleared, so bring it
    // back to the stored value.
    if (!question)
        return refreshUIAndTranslations();
    // Enlarge the text, but keep it in the same space.
    if (auto* text = ZvUI::find<engine::Text>(question, "center_label")) {
        // Scaling enlarges the box along with the letters, so the text must fit a box that is
        // smaller by the same factor. A label of 1150 by 230 gets room for 1000 by 200, which
        // covers 1150 by 230 again when enlarged by 1.15.
        const engine::Size room{text->size().width / questionScale, text->size().height / questionScale};
        text->setScale(text->scaleX() * questionScale);
        ZvAnimationUtils::changeFontSizeToFitRecursive(text, room);
    }
    // Leave the player just the two buttons, so that the question ends with an answer and the
    // checkbox is updated.
    question->hideCloseButton();
    question->closeOnBack = false;
}

void SettingsPopupMain::click(engine::Widget* sender, engine::ETouchPhase phase) {
    // A touch reports several phases. Acting on the last one alone runs each action once per tap,
    // while the base class below still receives them all.
    if (phase == engine::ETouchPhase::ENDED && sender) {
        // Update the buttons right away. If the login is still in progress, the signal from
        // onEnter() updates them again.
        if (controls.click(sender))
            refreshUIAndTranslations();
        for (const PanelButton& each : panelButtons)
            if (sender->name() == each.name)
                each.open();
    }
    SlideInPopup::click(sender, phase);
}

// If the player has changed the language in the lobby, loads the lobby again, since its texts are still in the old one.
void SettingsPopupMain::onSlideOutComplete() {
    BaseSceneManager* scenes = BaseSceneManager::getInst();
    if (languageChanged && scenes->getCurrentScene() == SceneEnum::MAIN_MENU)
        scenes->changeScene(SceneEnum::MAIN_MENU);
    SlideInPopup::onSlideOutComplete();
}
