#pragma once

#include "Classes/social/ClientSocialDataManager.h"
#include "app_core/http/URLUtils.h"
#include "tests/app_core/account/PlayerStory.h"

#include <fmt/format.h>

// A player with his game, and others of whom only the backend knows.
class SocialStory : public PlayerStory {
protected:
    static int64_t me() { return UserDetailManager::localUserId(); }

    // With the login behind him, which calls are otherwise sent again for.
    void enter() {
        launch();
        ClientSocialDataManager::getInstance().fetchUserSocialStats(me());
        settle();
    }

    // Somebody else, who has no game here.
    struct Other {
        int64_t userId = 0;
        std::string token;
    };
    Other another(const std::string& device) {
        const auto user = json(call("GET", "/user/createOrUpdateV2?name=Ben&id1=" + device));
        Other other{user["userId"].GetInt64(), ""};
        call("POST", fmt::format("/login?username={}&password={}", other.userId, device), "", &other.token);
        return other;
    }
    std::string call(const std::string& method, const std::string& path, const std::string& token = "",
                     std::string* newToken = nullptr) {
        const auto request = engine::make<engine::HttpRequest>();
        request->setMethod(method == "GET"    ? engine::HttpRequest::GET
                           : method == "POST" ? engine::HttpRequest::POST
                                              : engine::HttpRequest::PUT);
        request->setUrl(backend->address() + path);
        request->setHeaders({"x-auth-token: " + token});
        engine::RefPtr<engine::HttpResponse> answer;
        request->setOnDone([&](engine::HttpClient*, engine::HttpResponse* response) { answer = response; });
        engine::http().sendNow(request);
        EXPECT_TRUE(engine::testing::stepUntil([&] { return bool(answer); }));
        if (newToken)
            *newToken = URLUtils::getXAuthTokenFromHeader(answer->headers());
        return answer->body();
    }
};
