#pragma once

#include <string>

// What only the app's Java side knows about the device, and can do with it. Where nobody answers, a question gets false
// or an empty text, and a request does nothing. Any thread.
class PlatformUtilities {
public:
    // Takes what the Java side tells later: a picture from the gallery, and age signals. Both go out on the event bus.
    // Called once, at launch.
    static void listenToJava();

    // The device.

    // The same on every start.
    static std::string getDeviceId1();
    // The country by which the player pays.
    static std::string getBillingCountryLocale();
    static std::string getSimCountry();
    static std::string getDeviceLocale();
    // By package or address.
    static bool isAppInstalled(const std::string& uri);
    static bool isConnectedToInternet();
    static bool isConnectionFast();
    static bool isConnectedToWifi();
    // 1 or 0; -1 when nobody tells.
    static int isGDPRUser();

    // What the player sees of it.

    // Sends the app to the background.
    static void quitGame();
    static void shareTextWithShareIntent(const std::string& text);
    // The answer is SignalManager::onGalleryImagePathForProfilePic.
    static void openGalleryForProfilePicSelection();
    static bool hasNotificationPermission();
    // The system wants the player to know why, before he is asked.
    static bool shouldShowNotificationRequestPermissionRationale();
    static void askForNotificationPermission();

    // The store.

    // Handed over when the app was installed.
    static std::string getReferralCodeFromPlaystore();
    static void showGooglePlayInAppReview();
    static void openGooglePlayStoreReviewPage(bool inApp);
    // The answer is SignalManager::onPlayAgeSignalResult.
    static void fetchPlayAgeSignals();
    // For testers: an answer made up for the named case.
    static void testPlayAgeSignals(const std::string& testCase);
    static bool hasPlayAgeSignalDebugOverride();

    // All preferences of the app, on the disk and in the store.
    static void clearAllUserPreferences();

    // Nothing here: they belong to another platform.
    static void requestpermissionForIDFA() {}
    static void saveAppleSignInUIDInKeychain(const std::string&) {}
    static void saveAppleSignInFamilyNameInKeychain(const std::string&) {}
    static void saveAppleSignInGivenNameInKeychain(const std::string&) {}
    static void saveAppleSignInEmailInKeychain(const std::string&) {}
    static std::string getAppleSignInUIDInKeychain() { return ""; }
    static std::string getAppleSignInFamilyNameInKeychain() { return ""; }
    static std::string getAppleSignInGivenNameInKeychain() { return ""; }
    static std::string getAppleSignInEmailInKeychain() { return ""; }
};
