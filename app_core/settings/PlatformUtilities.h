#pragma once

#include <string>

// Information about the device and actions on it that need the app's Java side. If it doesn't respond, queries return
// false or an empty string, and requests do nothing. Thread-safe.
class PlatformUtilities {
public:
    // Registers for results that the Java side sends later: the picture that the player chose in the gallery, and the
    // player's age as reported by the app store (the age signal). Both are published on SignalManager. Called once, at
    // launch.
    static void listenToJava();

    // The device.

    // Returns the same id on every launch.
    static std::string getDeviceId1();
    // The country of the player's store account.
    static std::string getBillingCountryLocale();
    static std::string getSimCountry();
    static std::string getDeviceLocale();
    // Takes the app's package name, such as "com.marigold.blackjack".
    static bool isAppInstalled(const std::string& uri);
    static bool isConnectedToInternet();
    static bool isConnectionFast();
    static bool isConnectedToWifi();
    // Returns 1 if the European data protection law (GDPR) applies to the player, 0 if it doesn't, or -1 if this is
    // unknown.
    static int isGDPRUser();

    // Actions that the player sees.

    // Sends the app to the background.
    static void quitGame();
    static void shareTextWithShareIntent(const std::string& text);
    // The result arrives as SignalManager::onGalleryImagePathForProfilePic.
    static void openGalleryForProfilePicSelection();
    static bool hasNotificationPermission();
    // Returns true if the player must be told why the permission is needed before they are asked for it.
    static bool shouldShowNotificationRequestPermissionRationale();
    static void askForNotificationPermission();

    // The store.

    // Returns the referral code with which the app was installed.
    static std::string getReferralCodeFromPlaystore();
    static void showGooglePlayInAppReview();
    static void openGooglePlayStoreReviewPage(bool inApp);
    // Asks the app store for the player's age. The result arrives as SignalManager::onPlayAgeSignalResult.
    static void fetchPlayAgeSignals();
    // For testers: simulates a response of the app store about the player's age, chosen by its name, such as
    // "DECLARED_18_PLUS".
    static void testPlayAgeSignals(const std::string& testCase);
    static bool hasPlayAgeSignalDebugOverride();

    // Deletes all preferences of the app, on the disk and in memory.
    static void clearAllUserPreferences();

    // These do nothing here, because they belong to another platform.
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
