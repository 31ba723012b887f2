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
};
