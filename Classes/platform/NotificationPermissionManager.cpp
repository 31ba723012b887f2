/*
 * Asks for the notification permission in two steps: first the game's own popup, then, if the
 * player taps its left button, the phone's dialog. Requests come either through a signal, which
 * queues them in `turn` until no popup is open, or directly when a new player enters. Both paths
 * end in checkAndAsk(), which asks mayAsk() first. Each step has its own counter in
 * GameUserPreferences, but only the native one limits how often the question returns.
 */
#include "Classes/platform/NotificationPermissionManager.h"

#include "app_core/events/SignalManager.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/settings/PlatformUtilities.h"
#include "engine/core/Core.h"
#include "zvui/GenericTwoButtonPopupV2.h"

using namespace GameUserPreferencesKeys;

namespace {

// After the player was asked this many times, ask again only if the phone advises it.
constexpr int mostQuestions = 30;

constexpr uint8_t dimmerOpacity = 220;

} // namespace

NotificationPermissionManager& NotificationPermissionManager::getInstance() {
    static NotificationPermissionManager instance;
    return instance;
}

NotificationPermissionManager::NotificationPermissionManager() {
    opportunities =
        // Wait until no other popup is open. The player may be entering their name or collecting a gift.
        SignalManager::OnAskNotificationPermissionOpportunity.connect([this] { turn.wait([this] { checkAndAsk(); }); });
}

void NotificationPermissionManager::checkAndAsk() {
    // A queued request may run long after it was made, so the permission and the counters are read
    // only now.
    if (!mayAsk())
        return;
    showInternalAskPermissionPopup();
    incrementNumTimesInternalPermissionAsked();
}

void NotificationPermissionManager::checkAndAskForNotificationPermissionOnEnter() {
    NotificationPermissionManager& permission = getInstance();
    // Once the popup has been counted, entering again during the first launch asks nothing,
    // because the internal counter is no longer 0.
    if (GameUserPreferences::Inst().getNumberOfAppLaunch() == 1 && permission.getNumTimesInternalPermissionAsked() == 0)
        permission.checkAndAsk();
}

int NotificationPermissionManager::getNumTimesNativePermissionAsked() const {
    return GameUserPreferences::Inst().getIntegerForKey(NUM_TIMES_ASKED_FOR_NATIVE_NOTIFICATION_PERMISSION, 0);
}

void NotificationPermissionManager::incrementNumTimesNativePermissionAsked() {
    GameUserPreferences::Inst().incrementIntegerForKey(NUM_TIMES_ASKED_FOR_NATIVE_NOTIFICATION_PERMISSION, 0);
}

int NotificationPermissionManager::getNumTimesInternalPermissionAsked() const {
    return GameUserPreferences::Inst().getIntegerForKey(NUM_TIMES_ASKED_FOR_INGAME_NOTIFICATION_PERMISSION, 0);
}

void NotificationPermissionManager::incrementNumTimesInternalPermissionAsked() {
    GameUserPreferences::Inst().incrementIntegerForKey(NUM_TIMES_ASKED_FOR_INGAME_NOTIFICATION_PERMISSION, 0);
}

bool NotificationPermissionManager::mayAsk() const {
    if (PlatformUtilities::hasNotificationPermission())
        return false;
    engine::log("AskNotificationPermission: Number of times internal notification permission asked: %d",
                getNumTimesInternalPermissionAsked());
    engine::log("AskNotificationPermission: Number of times native permission asked: %d",
                getNumTimesNativePermissionAsked());
    // With 29 native questions the left side is still true. From 30 on, only the phone's advice
    // decides.
    return getNumTimesNativePermissionAsked() < mostQuestions ||
           PlatformUtilities::shouldShowNotificationRequestPermissionRationale();
}

void NotificationPermissionManager::showInternalAskPermissionPopup() {
    const auto popup =
        zvui::GenericTwoButtonPopupV2::showTextOnlyPopup("csd_resources/AskNotificationPermissionPopup.csb", -1);
    if (!popup)
        return;
    popup->setPopupMode(zvui::GenericTwoButtonPopupV2::MODE::MODE_TWO_BUTTONS);
    popup->setLeftButtonText("YES");
    popup->setRightButtonText("LATER");
    popup->setBGLayerOpacity(dimmerOpacity);
    // "LATER" leaves the native counter as it is, so putting off the question doesn't use up one
    // of the 30.
    popup->setClaimCallbackType2([this](engine::Widget* button) {
        if (!button || button->tag() != zvui::PopupButton::LEFT)
            return;
        PlatformUtilities::askForNotificationPermission();
        // This counts requests, not answers: a refusal in the phone's dialog counts as much as a
        // consent.
        incrementNumTimesNativePermissionAsked();
    });
}
