#pragma once

#include "Classes/social/ClientSocialDataManager.h"
#include "tests/OtherPlayer.h"
#include "tests/app_core/account/PlayerStory.h"

#include <fmt/format.h>

// A player whose game runs, and others who only have accounts at the backend.
class SocialStory : public PlayerStory {
protected:
    static int64_t me() { return UserDetailManager::localUserId(); }

    // Launches the game and makes one call, which logs the player in. Otherwise the test's first call would be sent
    // twice: before and after the login.
    void enter() {
        launch();
        ClientSocialDataManager::getInstance().fetchUserSocialStats(me());
        settle();
    }

    using Other = OtherPlayer;
    Other another(const std::string& device) const { return {backend->address(), "Ben", device}; }
    std::string call(const std::string& method, const std::string& path, const std::string& token = "",
                     std::string* newToken = nullptr) const {
        return callBackend(method, backend->address() + path, token, newToken);
    }
};
