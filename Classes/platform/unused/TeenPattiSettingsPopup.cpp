/*
 * Builds the settings panel of the current edition, slides it in from the right, and slides it out
 * again before closing. init() wires the buttons and switches first, then works out the two
 * positions that slideIn() and slideOut() share. A finished tap reaches click(), which deals with
 * the close buttons itself, offers the others to the controls, and hands what they don't take to
 * onButton(). refreshUIAndTranslations() brings texts, switches and login buttons up to date and
 * ends by rebuilding the bottom row.
 */
#include "Classes/platform/unused/TeenPattiSettingsPopup.h"

#include "Classes/platform/FacebookHelper.h"
#include "Classes/platform/GDPRHelper.h"
#include "Classes/platform/UserDataDeletionPopup.h"
#include "Classes/platform/WebPages.h"
#include "Classes/store/SaleManager.h"
#include "Classes/ui/Destinations.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/AppSettings.h"
#include "app_core/settings/Editions.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvContainer.h"
#include "app_core/ui_core/ZvSignalConnectionControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/actions/Actions.h"
#include "engine/device/Device.h"
#include "engine/widgets/Button.h"

namespace {

// The order matters: init() uses the first two as the login and logout buttons and the third for
// the position of the row. It's also the order in which the buttons are added to the row.
constexpr const char* bottomNames[] = {"fblogin", "fblogout", "whatsapp_invite_button", "terms_button"};
constexpr float bottomPadding = -2;

constexpr float helpSeconds = 3.5f;
constexpr engine::Vec2 helpOffset{-150, 50};

} // namespace

TeenPattiSettingsPopup::~TeenPattiSettingsPopup() = default;

engine::RefPtr<TeenPattiSettingsPopup> TeenPattiSettingsPopup::show() {
    const auto popup = create();
    // The popup is null if init() failed. It's then not added, and the caller gets the null
    // pointer.
    if (PopupManager* manager = PopupManager::getInstance(); popup && manager)
        manager->addPopup(popup);
    return popup;
}

bool TeenPattiSettingsPopup::init() {
    hasBackground = false;
    if (!initWithBG("csd_resources/ui/popup/background_small.png", false, ""))
        return false;
    const auto root = ZvUI::createNodeFromTessel(isTeenPattiEdition() ? "csd_resources/TeenPattiSettingsPopup.csb"
                                                                      : "csd_resources/PokerSettingsPopup.csb");
    bgNode = ZvUI::findNodeWithName(root, "bg", false);
    if (!bgNode)
        return false;
    root->setNormalizedPosition({0, 0});
    addChild(root);

    const auto attach = [this](const char* name) {
        return ZvUI::findAndAttachTesselButtonV2(
            bgNode, name, [this](engine::Widget* sender, engine::ETouchPhase phase) { click(sender, phase); });
    };
    for (const char* name : bottomNames)
        bottomButtons.emplace_back(attach(name));
    // Read this before the first refreshUIAndTranslations(), which moves the buttons into a
    // container. The whole row is later centred on the place that the invite button has in the
    // layout.
    bottomMenuPosition = bottomButtons[2] ? bottomButtons[2]->position() : engine::Vec2{};
    for (const char* name : {"close_button", "close_button2", "fb_invite_button", "account_delete_button"})
        attach(name);
    // This button may be absent from a layout, so look for it before attaching it.
    if (ZvUI::findOptional(bgNode, "stats_help_button"))
        attach("stats_help_button");
    controls.attachLogin(bottomButtons[0], bottomButtons[1]);

    AppSettings& settings = AppSettings::getInstance();
    GDPRHelper& consent = GDPRHelper::getInstance();
    // Each switch has a getter, which gives its state, and a setter for a change by the player.
    // The advertisement switch is on only if the consent status is exactly 1, so any other status
    // shows it as off.
    controls.attach(bgNode,
                    {SettingsControls::sound,
                     SettingsControls::music,
                     SettingsControls::vibration,
                     {"notification_check_box", [&settings] { return settings.areNotificationsOn(); },
                      [&settings](bool on) { settings.setNotificationsOn(on); }},
                     {"stats_check_box", [&settings] { return settings.areStatsPublic(); },
                      [&settings](bool on) { settings.setStatsPublic(on); }},
                     {"personalized_ads_checkbox", [&consent] { return consent.getAdConsentStatus() == 1; },
                      [&consent](bool on) { consent.onPersonalizedAdsResponse(on); }}},
                    [this] {
                        refreshUIAndTranslations();
                        slideOut(false);
                    });
    refreshUIAndTranslations();

    // The panel rests with its x at the screen's width and keeps the height from the layout. It
    // hides one panel width further right: with a screen 1280 wide and a "bg2" 400 wide, it slides
    // from x 1680 to 1280. Without "bg2", the width of bgNode is used.
    inPosition = {AppConfig::Ins().screenSize.width, bgNode->position().y};
    const engine::Node* width = ZvUI::findNodeWithName(bgNode, "bg2");
    outPosition = inPosition + engine::Vec2{width ? width->size().width : bgNode->size().width, 0};
    slideIn();
    // A login or logout can finish while the panel is open, and swaps the two login buttons then.
    for (auto* signal : {&SignalManager::onFacebookLogin, &SignalManager::onFacebookLogout})
        ZvSignalConnectionControllerNode::listen(this, *signal, [this] { refreshUIAndTranslations(); });
    return true;
}

void TeenPattiSettingsPopup::refreshUIAndTranslations() {
    ZvUI::translateAndFit(bgNode);
    controls.refresh();
    const bool isLoggedIn = FacebookHelper::Ins().isLoggedIn();
    controls.showLogin(!isLoggedIn, isLoggedIn);
    // The button stays hidden whether or not the player is logged in.
    ZvUI::findAndSetNodeVisible(bgNode, "fb_invite_button", false);
    arrangeBottomMenu();
}

// Puts the bottom buttons into a new container and replaces the previous one. It runs on every
// refresh, so it must work both for buttons still in the layout and for those in an earlier
// container.
void TeenPattiSettingsPopup::arrangeBottomMenu() {
    const auto menu = ZvContainer::create();
    menu->setAnchor({0.5f, 0.5f});
    menu->setPosition(bottomMenuPosition);
    for (const auto& button : bottomButtons) {
        // A button that wasn't found in the layout leaves no gap in the row.
        if (!button)
            continue;
        // A node can have one parent at a time, so the button must leave the layout or the
        // previous container first.
        button->removeFromParentAndCleanup(false);
        menu->addChild(button);
    }
    menu->alignItemsHorizontallyWithPadding(bottomPadding);
    // By now the previous container has lost its buttons to the new one, so removing it takes none
    // of them along.
    if (bottomMenu)
        bottomMenu->removeFromParent();
    bottomMenu = menu;
    bgNode->addChild(menu);
}

void TeenPattiSettingsPopup::slideIn() {
    bgNode->setPosition(outPosition);
    bgNode->run(engine::easeOut(engine::moveTo(0.5f, inPosition), 2));
}

// Slides the panel out and closes the popup at the end of the movement. The flag is set by the
// first call and never reset, so later calls, such as the back button during the slide, do nothing
// and the popup is closed once.
void TeenPattiSettingsPopup::slideOut(bool playCloseSound) {
    if (std::exchange(slidingOut, true))
        return;
    // The panel may still be sliding in. Stop that movement, or both would set the position, and
    // start from the resting place, so that the way out has its full length.
    bgNode->stopAll();
    bgNode->setPosition(inPosition);
    bgNode->run(engine::sequence(engine::moveTo(0.3f, outPosition),
                                 engine::call([this, playCloseSound] { close(playCloseSound); })));
}

void TeenPattiSettingsPopup::click(engine::Widget* sender, engine::ETouchPhase phase) {
    if (phase != engine::ETouchPhase::ENDED || !sender || slidingOut)
        return;
    // The prefix covers both "close_button" and "close_button2". They return before the tap sound,
    // since closing is asked to play its own.
    if (sender->name().starts_with("close_button"))
        return slideOut(true);
    GameSoundManager::getInstance().playEffect("sounds/tap3.mp3", false);
    // The controls return true for a button that they have handled, and the change may affect any
    // text or switch, so everything is refreshed.
    if (controls.click(sender))
        refreshUIAndTranslations();
    else
        onButton(sender->name());
}

void TeenPattiSettingsPopup::onButton(const std::string& name) {
    if (name == "terms_button") {
        // In test mode this button triggers sales instead of opening the agreement.
        if (AppConfig::Ins().testModeEnabled)
            SaleManager::getInstance().test_checkAndTriggerSales(1);
        else
            openWebPage(AppConfig::Ins().user_agreement_url);
    } else if (name == "fb_invite_button") {
        // Once the invitation prize has been received, a tap has no effect beyond its sound.
        if (!GameUserPreferences::Inst().getBoolForKey("KEY_FACEBOOK_INVITE_PRIZE_RECEIVED", false))
            Destinations::open(EDestination::FACEBOOK_INVITATION);
    } else if (name == "whatsapp_invite_button") {
        // This calls the engine directly, since openWebPage() and openStorePage() refuse the
        // "whatsapp:" scheme.
        engine::openUrl("whatsapp://send?text=" + AppConfig::Ins().android_whats_app_deep_link_text);
    } else if (name == "account_delete_button") {
        UserDataDeletionPopup::show();
    } else if (name == "stats_help_button") {
        const engine::Node* button = ZvUI::findNodeWithName(bgNode, name);
        // The message appears up and to the left of the button: for a button at (900, 300) in the
        // world, it's placed at (750, 350).
        BaseSceneManager::getInst()->showToastMessage(translated("Allow others to see your stats.."), helpSeconds, 0,
                                                      EToastStyle{2}, false, {}, button->toWorld({0, 0}) + helpOffset);
    }
}
