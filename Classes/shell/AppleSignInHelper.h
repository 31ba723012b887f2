#pragma once

#include <string>

// Placeholder for a sign-in that only exists on another platform. Its functions do nothing, so that the sign-in screen
// can call them on every platform.
class AppleSignInHelper {
public:
    static AppleSignInHelper& getInstance() {
        static AppleSignInHelper instance;
        return instance;
    }

    void initiateLogin() {}
    void onSignInComplete(const std::string&, const std::string&, const std::string&, const std::string&,
                          const std::string&) {}
    void onSignInFail() {}
};
