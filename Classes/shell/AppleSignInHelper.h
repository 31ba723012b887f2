#pragma once

#include <string>

// A sign-in that belongs to another platform: here it never starts.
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
