#pragma once

#include <string>

// Interface through which the other classes of this folder use the social login.
class IFacebookHelper {
public:
    virtual ~IFacebookHelper() = default;

    virtual void doLoginAndFetchUserInfo() = 0;
    virtual void logout() = 0;
    // If the session of the social login has ended, the player becomes a guest again.
    virtual void clearFacebookIDIfLoggedOut() = 0;
    virtual void fetchUserInfo() = 0;
    virtual bool isLoggedIn() = 0;
    // Returns an empty string if the player isn't logged in.
    virtual std::string getFacebookId() = 0;
    virtual std::string getUserName() = 0;
    virtual void downloadPicForUserId(const std::string& facebookId) = 0;
    virtual bool isProfilePicPresentForUserId(const std::string& facebookId) = 0;
};
