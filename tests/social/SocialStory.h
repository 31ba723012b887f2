#pragma once

#include "Classes/social/ClientSocialDataManager.h"
#include "tests/OtherPlayer.h"
#include "tests/app_core/account/PlayerStory.h"

#include <fmt/format.h>

// A player with his game, and others.
class SocialStory : public PlayerStory {
protected:
    static int64_t me() { return UserDetailManager::localUserId(); }

    // With the login behind him, which calls are otherwise sent again for.
    void enter() {
        launch();
        ClientSocialDataManager::getInstance().fetchUserSocialStats(me());
        settle();
    }

    // Of whom only the backend knows.
    using Other = OtherPlayer;
    Other another(const std::string& device) const { return {backend->address(), "Ben", device}; }
    std::string call(const std::string& method, const std::string& path, const std::string& token = "",
                     std::string* newToken = nullptr) const {
        return callBackend(method, backend->address() + path, token, newToken);
    }
};
