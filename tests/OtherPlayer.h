#pragma once

#include "app_core/http/URLUtils.h"
#include "engine/core/Json.h"
#include "engine/http/HttpClient.h"
#include "engine/testing/Testing.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <string>

// Sends a request to the backend and returns the body of the response. Runs frames while it waits. If newToken is set,
// it receives the login token from the response.
inline std::string callBackend(const std::string& method, const std::string& url, const std::string& token = "",
                               std::string* newToken = nullptr) {
    const auto request = engine::make<engine::HttpRequest>();
    request->setMethod(method == "GET"    ? engine::HttpRequest::GET
                       : method == "POST" ? engine::HttpRequest::POST
                                          : engine::HttpRequest::PUT);
    request->setUrl(url);
    request->setHeaders({"x-auth-token: " + token});
    engine::RefPtr<engine::HttpResponse> answer;
    request->setOnDone([&](engine::HttpClient*, engine::HttpResponse* response) { answer = response; });
    engine::http().sendNow(request);
    EXPECT_TRUE(engine::testing::stepUntil([&] { return bool(answer); }));
    if (newToken)
        *newToken = URLUtils::getXAuthTokenFromHeader(answer->headers());
    return answer->body();
}

// Another player with an account at the same backend. Their game doesn't run, so the test sends their requests with
// callBackend.
struct OtherPlayer {
    OtherPlayer(const std::string& backend, const std::string& name, const std::string& device) {
        rapidjson::Document user;
        user.Parse(callBackend("GET", fmt::format("{}/user/createOrUpdateV2?name={}&id1={}", backend, name, device)));
        userId = user["userId"].GetInt64();
        callBackend("POST", fmt::format("{}/login?username={}&password={}", backend, userId, device), "", &token);
    }

    int64_t userId = 0;
    std::string token;
};
