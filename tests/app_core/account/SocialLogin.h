#pragma once

#include "app_core/account/IFacebookHelper.h"

// A simulated social login. The player is logged in while `id` is set.
class SocialLogin : public IFacebookHelper {
public:
    void doLoginAndFetchUserInfo() override {}
    void logout() override {}
    void clearFacebookIDIfLoggedOut() override {}
    void fetchUserInfo() override {}
    bool isLoggedIn() override { return !id.empty(); }
    std::string getFacebookId() override { return id; }
    std::string getUserName() override { return ""; }
    void downloadPicForUserId(const std::string&) override {}
    bool isProfilePicPresentForUserId(const std::string&) override { return false; }

    std::string id;
};
