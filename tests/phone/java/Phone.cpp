// Native methods of the Java program in the test PhoneLibrary.
#include "Classes/platform/FacebookNativeHelper.h"
#include "Classes/platform/GDPRConsentHelper.h"
#include "Classes/platform/LocalNotification.h"
#include "Classes/store/PurchaseNativeHelper.h"
#include "app_core/settings/PlatformUtilities.h"

#include <SDL.h>
#include <dlfcn.h>
#include <jni.h>

namespace {

// The letters belong to the Java machine until they are released, so they are copied first. The
// text must not be null.
std::string toText(JNIEnv* env, jstring text) {
    const char* letters = env->GetStringUTFChars(text, nullptr);
    std::string copy = letters;
    env->ReleaseStringUTFChars(text, letters);
    return copy;
}

// SDL reports all window changes under one type, and the id tells them apart. The event may be a
// local variable, because SDL_PushEvent copies it.
void sendWindowEvent(SDL_WindowEventID id) {
    SDL_Event event{.type = SDL_WINDOWEVENT};
    event.window.event = static_cast<Uint8>(id);
    SDL_PushEvent(&event);
}

} // namespace

// Makes every call to Java that the game can make.
extern "C" JNIEXPORT void JNICALL Java_Phone_callEverything(JNIEnv*, jclass) {
    using Phone = PlatformUtilities;
    // The results are ignored: the program runs with -Xcheck:jni, which reports a wrong call on
    // its own. A new call to Java has to be added here, or this check doesn't reach it.
    Phone::listenToJava();
    Phone::isAppInstalled("com.example");
    Phone::getDeviceId1();
    Phone::quitGame();
    Phone::isConnectedToInternet();
    Phone::isConnectionFast();
    Phone::isConnectedToWifi();
    Phone::isGDPRUser();
    Phone::shareTextWithShareIntent("Play with me");
    Phone::getBillingCountryLocale();
    Phone::getSimCountry();
    Phone::getDeviceLocale();
    Phone::openGalleryForProfilePicSelection();
    Phone::hasNotificationPermission();
    Phone::shouldShowNotificationRequestPermissionRationale();
    Phone::askForNotificationPermission();
    Phone::getReferralCodeFromPlaystore();
    Phone::showGooglePlayInAppReview();
    Phone::openGooglePlayStoreReviewPage(true);
    Phone::fetchPlayAgeSignals();
    Phone::testPlayAgeSignals("VERIFIED");
    Phone::hasPlayAgeSignalDebugOverride();
    Phone::clearAllUserPreferences();
    GDPRConsentHelper::getInstance().updateGoogleConsentModeV2({{"ad_storage", true}});
    LocalNotification::show("Your gift is ready", 60, 1);
    LocalNotification::cancel(1);
    FacebookNativeHelper& login = FacebookNativeHelper::getInstance();
    login.loginWithReadPermissions("public_profile");
    login.isLoggedIn();
    login.callMyGraphAPI();
    login.logout();
    PurchaseNativeHelper::getInstance().init();
    PurchaseNativeHelper::getInstance().purchase("product");
}

// The following functions replace the native methods of SDL's Java activity, which exist only on phones.

extern "C" JNIEXPORT void JNICALL Java_Phone_runMain(JNIEnv* env, jclass, jstring library, jstring data,
                                                     jstring files) {
    // The strings have to outlive the call of main, which gets pointers into them. The null at the
    // end isn't counted in the 3, as usual for a C main.
    std::string arguments[] = {toText(env, library), toText(env, data), toText(env, files)};
    char* pointers[] = {arguments[0].data(), arguments[1].data(), arguments[2].data(), nullptr};
    void* const main = dlsym(dlopen(pointers[0], RTLD_GLOBAL | RTLD_NOW), "SDL_main");
    // Runs the whole game in the calling thread. Touches, pauses and the quit event therefore have
    // to come from other threads, which SDL_PushEvent allows.
    reinterpret_cast<int (*)(int, char**)>(main)(3, pointers);
}

// SDL expects finger positions as fractions of the window, from 0 to 1, not as pixels. A tap takes
// two calls, one with down set and one without.
extern "C" JNIEXPORT void JNICALL Java_Phone_touch(JNIEnv*, jclass, jboolean down, jfloat x, jfloat y) {
    SDL_Event event{.type = down ? SDL_FINGERDOWN : SDL_FINGERUP};
    event.tfinger.x = x;
    event.tfinger.y = y;
    SDL_PushEvent(&event);
}

// Minimizing the window stands for the switch to another app, and restoring it for the return.
extern "C" JNIEXPORT void JNICALL Java_Phone_pause(JNIEnv*, jclass) {
    sendWindowEvent(SDL_WINDOWEVENT_MINIMIZED);
}

extern "C" JNIEXPORT void JNICALL Java_Phone_resume(JNIEnv*, jclass) {
    sendWindowEvent(SDL_WINDOWEVENT_RESTORED);
}

// Only asks the game to end; the loop started by runMain handles the event later.
extern "C" JNIEXPORT void JNICALL Java_Phone_quit(JNIEnv*, jclass) {
    SDL_Event event{.type = SDL_QUIT};
    SDL_PushEvent(&event);
}
