#pragma once

#include <string>

// The sign-in of another platform. Does nothing here.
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
