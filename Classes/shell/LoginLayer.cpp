/*
 * Runs the sign-in screen and opens the lobby once the player has signed in or continued as a
 * guest. init() loads the buttons and connects the login signals, and click() starts the action
 * for the pressed button. The social login answers through signals, while update() limits how long
 * it may block the screen and checks the player's consent at intervals. The ways into the lobby
 * all end in enterLobby().
 */
#include "Classes/shell/LoginLayer.h"

#include "Classes/platform/FacebookHelper.h"
#include "Classes/platform/GDPRConsentManager.h"
#include "Classes/platform/GDPRHelper.h"
#include "Classes/platform/GDPRPopup3.h"
#include "Classes/platform/WebPages.h"
#include "Classes/shell/AppleSignInHelper.h"
#include "Classes/shell/SceneManager.h"
#include "Classes/social/EditUserNamePopup.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/PlatformUtilities.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/ActivityIndicator.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/SceneEnum.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/core/Core.h"
#include "engine/core/Json.h"
#include "engine/widgets/Button.h"
#include "zvui/GenericTwoButtonPopupV2.h"
#include "zvui/PopupButton.h"
#include "zvui/ToastUtils.h"

namespace {

// Large buttons change their size less when they are pressed.
constexpr float largeButtonZoom = -0.02f;
// In seconds.
constexpr float consentCheckInterval = 3;
// The longest time in seconds for which the social login blocks the screen.
constexpr float patience = 20;
// Out of 255, so the background behind the error is mostly dark.
constexpr uint8_t errorDimmer = 200;
constexpr const char* loginError = "Error occurred while logging in with Facebook";

void enterLobby() {
    SceneManager::getInst()->changeScene(SceneEnum::MAIN_MENU);
}

// The signal alone isn't enough. Without a stored user id, the player stays on this screen.
void onAppleSignIn() {
    if (!PlatformUtilities::getAppleSignInUIDInKeychain().empty())
        enterLobby();
}

} // namespace

bool LoginLayer::init() {
    engine::log("LoginLayer :: Before INIT");
    // The buttons are looked up in the loaded scene, so this has to succeed first.
    if (!ZvLayer::init() || !loadScene("LoginLayer"))
        return false;
    facebookButton = attachButton("fb_login", largeButtonZoom, false);
    appleButton = attachButton("apple_login", largeButtonZoom, false);
    guestButton = attachButton("as_guest", ZvUI::buttonZoom, false);
    // The links are searched for recursively, unlike the login buttons.
    privacyPolicyButton = attachButton("privacy_policy_button", ZvUI::buttonZoom, true);
    userAgreementButton = attachButton("user_agreement_button", ZvUI::buttonZoom, true);
    if (appleButton)
        appleButton->setVisible(false);
    // The null checks allow for a scene that lacks some of these buttons.
    for (engine::Button* button : {facebookButton, guestButton, appleButton})
        if (button)
            addAnimationToNode(engine::RefPtr<engine::Node>(button), AnimationType::SLIDE_UP);
    setKeysEnabled(true);
    initSignalConnections();
    engine::log("LoginLayer :: INIT COMPLETE");
    return true;
}

// All buttons share one handler, and click() tells them apart by their pointers.
engine::Button* LoginLayer::attachButton(const char* buttonName, float zoom, bool recursive) {
    return ZvUI::findAndAttachTesselButtonV2(
        centerNode, buttonName, [this](engine::Widget* sender, engine::ETouchPhase phase) { click(sender, phase); },
        zoom, recursive);
}

void LoginLayer::initSignalConnections() {
    appleSuccess = SignalManager::onAppleSignInSuccess.connect(&onAppleSignIn);
    appleError = SignalManager::onAppleSignInError.connect([this] { showAppleSignInError(); });
    // After a successful login, the lobby opens when the player's data has arrived.
    loginResponse = SignalManager::onFacebookLoginResponse.connect(
        [this](bool success, const std::string&) { onSocialLoginEnded(success); });
    // Only this response opens the lobby. The login response before it just ends the waiting, and
    // ending it twice does no harm.
    userInfoResponse = SignalManager::handleFacebookUserInfoResponse.connect([this](bool success, const std::string&) {
        onSocialLoginEnded(success);
        if (success)
            enterLobby();
    });
}

void LoginLayer::onEnter() {
    // A player who is still logged in skips this screen. The rest of onEnter() runs anyway, so
    // that onExit() has its counterpart.
    if (FacebookHelper::Ins().isLoggedIn())
        enterLobby();
    StartLayer::onEnter();
    startUpdates();
}

void LoginLayer::onExit() {
    // Only the Apple signals are disconnected here. Those of the social login aren't touched.
    appleSuccess.disconnect();
    appleError.disconnect();
    stopUpdates();
    StartLayer::onExit();
}

void LoginLayer::update(float dt) {
    checkConsent(dt);
    checkPatience(dt);
}

void LoginLayer::checkConsent(float dt) {
    consentCheckTimer += dt;
    // The timer starts at 3, so the first update already exceeds the interval and the first check
    // doesn't wait.
    if (consentCheckTimer <= consentCheckInterval)
        return;
    consentCheckTimer = 0;
    GDPRHelper& consent = GDPRHelper::getInstance();
    // Updates the status first, since the questions below depend on it.
    consent.checkAndSetGDPRUserStatus();
    if (consent.shouldShowGDPRPopup()) {
        GDPRPopup3::show();
    } else if (!consentActionDone && consent.isNonGDPRUser()) {
        // Keeps the two actions from running again at each later check.
        consentActionDone = true;
        GDPRConsentManager::getInstance().createFutureEventForNonGDPRUserWithFullConsent();
        GDPRConsentManager::getInstance().takeActionBasedOnUserConsent();
    }
}

// Runs only while patienceLeft is positive, so the indicator is hidden once, about 20 seconds
// after the start. The login isn't cancelled: a late response can still open the lobby.
void LoginLayer::checkPatience(float dt) {
    if (patienceLeft <= 0)
        return;
    patienceLeft -= dt;
    if (patienceLeft <= 0)
        ActivityIndicator::hide();
}

void LoginLayer::click(engine::Widget* sender, engine::ETouchPhase phase) {
    // Reacts to the release of a button, so one tap causes one action.
    if (phase != engine::ETouchPhase::ENDED)
        return;
    GameSoundManager::getInstance().playEffect("sounds/tap3.mp3");
    if (sender == appleButton)
        AppleSignInHelper::getInstance().initiateLogin();
    else if (sender == facebookButton)
        startSocialLogin();
    else if (sender == guestButton)
        enterAsGuest();
    else if (sender == privacyPolicyButton)
        openWebPage(AppConfig::Ins().privacy_policy_url);
    else if (sender == userAgreementButton)
        openWebPage(AppConfig::Ins().user_agreement_url);
}

void LoginLayer::startSocialLogin() {
    ActivityIndicator::show("Processing...");
    // Set before the login starts, so that a response that arrives during the call can reset it.
    patienceLeft = patience;
    FacebookHelper::Ins().doLoginAndFetchUserInfo();
}

void LoginLayer::enterAsGuest() {
    UserDetailManager* player = UserDetailManager::inst();
    // A player who already has a name isn't asked again.
    if (!player->getName().empty()) {
        enterLobby();
        return;
    }
    // Set before the popup opens, so the player has a name even without entering one.
    player->setGuestName();
    const auto popup = EditUserNamePopup::create();
    // Without the popup, the player stays on this screen and can tap again.
    if (!popup)
        return;
    PopupManager::getInstance()->addPopup(popup);
    // Only the left button leads to the lobby.
    popup->setButtonCallback([](engine::Widget* button) {
        if (button && button->tag() == zvui::PopupButton::LEFT)
            enterLobby();
    });
}

void LoginLayer::onSocialLoginEnded(bool success) {
    if (!success)
        zvui::ToastUtils::show(translated(loginError));
    ActivityIndicator::hide();
    // Without this, checkPatience() could later hide an indicator that belongs to something else.
    patienceLeft = 0;
}

void LoginLayer::showAppleSignInError() {
    // The popup may be missing, so its look is adjusted only if there is one.
    if (const auto popup = zvui::GenericTwoButtonPopupV2::show(
            {.title = "Error?", .text = "There was a problem with sign in?", .left = "OK"})) {
        popup->setButtonZoomScale(ZvUI::buttonZoom);
        popup->setBGLayerOpacity(errorDimmer);
    }
}

void LoginLayer::onUserDataHttpResponse(const rapidjson::Document& document) {
    if (!document.IsArray())
        return;
    // Only "silver" entries count, and they set the chips. From a list with 20 of another currency
    // and 5000 silver, the player gets 5000 chips. Without a silver entry, the lobby doesn't open.
    for (const auto& balance : document.GetArray()) {
        if (balance["currency_id"] != "silver")
            continue;
        // Set before the lobby opens, so that it finds the new balance. This replaces the old
        // balance instead of adding to it.
        UserCurrencyManager::getInstance().setUserBalance(ECurrency::COIN, balance["amount"].GetInt64(),
                                                          ECurrencySource::RETRIEVED_FROM_SERVER_ON_CREATE);
        enterLobby();
    }
}
