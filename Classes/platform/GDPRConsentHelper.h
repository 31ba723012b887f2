#pragma once

#include <map>
#include <string>

// Tells the device what the player allows.
class GDPRConsentHelper {
public:
    static GDPRConsentHelper& getInstance();

    void updateGoogleConsentModeV2(const std::map<std::string, bool>& choices);
};
