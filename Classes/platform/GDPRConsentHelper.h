#pragma once

#include <map>
#include <string>

// Passes the player's consent on to the phone's services for analytics and advertisements.
class GDPRConsentHelper {
public:
    static GDPRConsentHelper& getInstance();

    void updateGoogleConsentModeV2(const std::map<std::string, bool>& choices);
};
