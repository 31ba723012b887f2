#pragma once

#include <string>

class ZvFacebookListener;

// The social login's Java side, which runs its SDK. Main thread only; what Java calls on its own thread arrives at the
// listener on the main thread.
class FacebookNativeHelper {
public:
    static FacebookNativeHelper& getInstance();

    void setListener(ZvFacebookListener* receiver) { listener = receiver; }

    void loginWithReadPermissions(const std::string& permission);
    void logout();
    // False when nobody answers.
    bool isLoggedIn();
    // The player's own profile: comes back as onAPI with "/me".
    void callMyGraphAPI();

private:
    FacebookNativeHelper();
    void tell(void (ZvFacebookListener::*event)(bool, const std::string&), bool flag, const std::string& text);

    ZvFacebookListener* listener = nullptr;
};
