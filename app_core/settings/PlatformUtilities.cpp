/*
 * Forwards device queries and actions to one Java class, picking each Java method by its name and
 * JNI signature. Queries return Java's answer directly, with a fallback value given in the call.
 * The gallery and age requests finish later: Java calls one of the two handlers registered by
 * listenToJava, which moves to the main thread and publishes the result on SignalManager. So
 * listenToJava has to run before those requests, or their results reach no handler here.
 */
#include "app_core/settings/PlatformUtilities.h"

#include "app_core/events/SignalManager.h"
#include "engine/core/Core.h"
#include "engine/device/Java.h"
#include "engine/store/Store.h"

namespace java = engine::java;

namespace {

constexpr const char* javaClass = "PlatformUtilities";

// The last argument is the fallback, so callers can't tell an empty answer from no answer.
std::string askText(const char* method) {
    return java::call<std::string>(javaClass, method, "()Ljava/lang/String;", "");
}

bool askBool(const char* method) {
    return java::call<bool>(javaClass, method, "()Z", false);
}

void request(const char* method) {
    java::callVoid(javaClass, method, "()V");
}

// Takes the path out of the arguments before handing over to the main thread, so the task owns its
// string and doesn't need `given` after this handler returns.
void onGalleryPicture(const java::Arguments& given) {
    engine::onMainThread([path = std::get<std::string>(given.at(0))] {
        engine::log("PlatformUtilities:: filePath for GalleryPic: %s", path.c_str());
        SignalManager::onGalleryImagePathForProfilePic(path);
    });
}

// The positions follow the signature registered in listenToJava: 0 to 2 and 5 are 32-bit numbers,
// 3 and 6 are 64-bit, and 4 is the string. std::get throws if the argument holds another type, so
// change the signature and these reads together.
void onAgeSignal(const java::Arguments& given) {
    // Copies all arguments into the task, because installId points into them and they have to
    // outlive this handler.
    engine::onMainThread([given] {
        const auto number = [&](size_t i) { return std::get<int32_t>(given.at(i)); };
        // The app store sends an install id only for some players. For the others, it is null.
        const auto* installId = std::get_if<std::string>(&given.at(4));
        SignalManager::onPlayAgeSignalResult(number(0), number(1), number(2), std::get<int64_t>(given.at(3)),
                                             installId ? *installId : "", number(5), std::get<int64_t>(given.at(6)));
    });
}

} // namespace

// Each name and signature must match the native method declared in Java, and the signature also
// fixes the order in which the handler reads its arguments.
void PlatformUtilities::listenToJava() {
    java::receive(javaClass, "nativeOnGalleryPicSelection", "(Ljava/lang/String;)V", onGalleryPicture);
    java::receive(javaClass, "nativeHandlePlayAgeSignalResult", "(IIIJLjava/lang/String;IJ)V", onAgeSignal);
}

std::string PlatformUtilities::getDeviceId1() {
    return askText("getDeviceId1");
}

std::string PlatformUtilities::getBillingCountryLocale() {
    return askText("getBillingCountryLocale");
}

std::string PlatformUtilities::getSimCountry() {
    return askText("getSimCountry");
}

std::string PlatformUtilities::getDeviceLocale() {
    return askText("getDeviceLocale");
}

bool PlatformUtilities::isAppInstalled(const std::string& uri) {
    engine::log("PlatformUtilities:: checking if app is installed for uri: %s", uri.c_str());
    return java::call<bool>(javaClass, "isAppInstalled", "(Ljava/lang/String;)Z", false, uri);
}

bool PlatformUtilities::isConnectedToInternet() {
    return askBool("isConnectedToInternet");
}

bool PlatformUtilities::isConnectionFast() {
    return askBool("isConnectedFast");
}

bool PlatformUtilities::isConnectedToWifi() {
    return askBool("isConnectedToWifi");
}

// Falls back to -1 rather than 0, so that a missing answer isn't taken for a player to whom the
// law doesn't apply.
int PlatformUtilities::isGDPRUser() {
    return java::call<int32_t>(javaClass, "isGDPRUser", "()I", -1);
}

void PlatformUtilities::quitGame() {
    request("sendToBack");
}

void PlatformUtilities::shareTextWithShareIntent(const std::string& text) {
    engine::log("PlatformUtilities:: shareTextWithShareIntent text: %s", text.c_str());
    java::callVoid(javaClass, "shareTextWithShareIntent", "(Ljava/lang/String;)V", text);
}

void PlatformUtilities::openGalleryForProfilePicSelection() {
    engine::log("PlatformUtilities:: openGalleryForProfilePicSelection");
    request("openGalleryForProfilePicSelection");
}

bool PlatformUtilities::hasNotificationPermission() {
    return askBool("hasNotificationPermission");
}

bool PlatformUtilities::shouldShowNotificationRequestPermissionRationale() {
    return askBool("shouldShowNotificationRequestPermissionRationale");
}

void PlatformUtilities::askForNotificationPermission() {
    engine::log("PlatformUtilities:: askForNotificationPermission");
    request("askForNotificationPermission");
}

std::string PlatformUtilities::getReferralCodeFromPlaystore() {
    return askText("getReferralCodeFromPlaystore");
}

void PlatformUtilities::showGooglePlayInAppReview() {
    engine::log("PlatformUtilities:: showGooglePlayInAppReview");
    request("triggerGooglePlayInAppReview");
}

void PlatformUtilities::openGooglePlayStoreReviewPage(bool inApp) {
    engine::log("PlatformUtilities:: openGooglePlayStoreReviewPage");
    java::callVoid(javaClass, "openGooglePlayStoreReviewPage", "(Z)V", inApp);
}

void PlatformUtilities::fetchPlayAgeSignals() {
    engine::log("PlatformUtilities:: fetchPlayAgeSignals");
    request("fetchPlayAgeSignals");
}

void PlatformUtilities::testPlayAgeSignals(const std::string& testCase) {
    engine::log("PlatformUtilities:: testPlayAgeSignals: %s", testCase.c_str());
    java::callVoid(javaClass, "testPlayAgeSignals", "(Ljava/lang/String;)V", testCase);
}

bool PlatformUtilities::hasPlayAgeSignalDebugOverride() {
    return askBool("hasPlayAgeSignalDebugOverride");
}

// Clears two places: the preferences on the Java side, then the engine's own store.
void PlatformUtilities::clearAllUserPreferences() {
    request("clearAllPreferences");
    engine::store().wipe();
}
