#pragma once

#include <string>

class ZvFacebookListener;

// The connection to the Java side of the social login, which runs its SDK. Main thread only. Java's calls, which come
// from another thread, are passed to the listener on the main thread.
class FacebookNativeHelper {
public:
    static FacebookNativeHelper& getInstance();

    void setListener(ZvFacebookListener* receiver) { listener = receiver; }

    void loginWithReadPermissions(const std::string& permission);
    void logout();
    // Returns false if the Java side is missing.
    bool isLoggedIn();
    // Requests the player's own profile. The response is passed to onAPI() with the path "/me".
    void callMyGraphAPI();

private:
    FacebookNativeHelper();
    void tell(void (ZvFacebookListener::*event)(bool, const std::string&), bool flag, const std::string& text);

    ZvFacebookListener* listener = nullptr;
};
