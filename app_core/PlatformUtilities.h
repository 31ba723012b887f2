#pragma once

#include <string>

// What only the app's Java side knows about the device.
class PlatformUtilities {
public:
    // The same on every start; empty when nobody tells.
    static std::string getDeviceId1();
    // The country by which the player pays; empty when nobody tells.
    static std::string getBillingCountryLocale();
    static bool isConnectedToInternet();
    static bool isConnectionFast();
    // Handed over by the store when the app was installed; empty when there is none.
    static std::string getReferralCodeFromPlaystore();
    // Always empty here: the sign-in belongs to another platform.
    static std::string getAppleSignInGivenNameInKeychain() { return ""; }
    static std::string getAppleSignInFamilyNameInKeychain() { return ""; }
    // All preferences of the app, on the disk and in the store.
    static void clearAllUserPreferences();
};
