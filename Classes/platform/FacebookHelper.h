#pragma once

#include "Classes/platform/ZvFacebookListener.h"
#include "app_core/account/IFacebookHelper.h"

// The social login: its session, and the player's name and id there. A successful login emits onFacebookLogin and
// handleFacebookUserInfoResponse of SignalManager, a failed one onFacebookLoginResponse(false). Main thread only.
class FacebookHelper : public ZvFacebookListener, public IFacebookHelper {
public:
    static FacebookHelper& Ins();

    void onLogin(bool success, const std::string& message) override;
    void onAPI(const std::string& requestPath, const std::string& response) override;
    void onPermission(bool granted, const std::string& message) override;

    virtual bool isFacebookSDKEnabled() const { return true; }
    void doLoginAndFetchUserInfo() override;
    void logout() override;
    void clearFacebookIDIfLoggedOut() override;
    virtual void clearFacebookIDIfFacebookSDKDisabled() {}
    void fetchUserInfo() override;
    virtual void fetchFriendList() {}
    bool isLoggedIn() override;
    std::string getFacebookId() override;
    std::string getUserName() override { return userName; }
    // Ignores ids that could be a path, since ids may come from other players.
    void downloadPicForUserId(const std::string& facebookId) override;
    bool isProfilePicPresentForUserId(const std::string& facebookId) override;

private:
    FacebookHelper();
    void takeUserInfo(const std::string& response);

    // The player's name and id at the social login, from the last response since the app was started.
    std::string userName;
    std::string facebookId;
};
