#include "app_core/http/RestCall.h"

#include "app_core/account/UserDetailManager.h"
#include "app_core/http/RestAPIAuthHandler.h"
#include "app_core/http/URLUtils.h"
#include "app_core/http/ZvTxHttpRequest.h"
#include "app_core/settings/AppConfig.h"
#include "engine/core/Core.h"
#include "engine/core/Json.h"
#include "engine/core/RefPtr.h"

namespace {

using OnAnswer = std::function<void(const rapidjson::Document& document, bool success)>;
using Check = bool (*)(const rapidjson::Document& document, const engine::HttpResponse& response);

// Parts of the paths that are used by the screen for friends, and to claim rewards for invitations. These calls don't
// depend on others, so they are sent first. On a slow network, the player would otherwise wait for everything that the
// game fetches after its start.
constexpr const char* playerPaths[] = {"/social/", "/tcpserverinfo/", "/user/getUserByHid/", "/claim"};

int32_t priorityOf(const std::string& path) {
    // The registration comes first, since these calls need the player's id.
    const bool isFirst =
        UserDetailManager::localUserId() > 0 &&
        std::ranges::any_of(playerPaths, [&](const char* part) { return path.find(part) != std::string::npos; });
    return isFirst ? ZvTxHttpRequest::playerPriority : ZvTxHttpRequest::normalPriority;
}

// Sends the call. comesFromServer() returns false for responses of other computers, such as the login page of a public
// Wi-Fi, which also has status 200.
void submit(int method, const std::string& name, const std::string& path, const URLParams& params, OnAnswer onAnswer,
            const RestCallTexts& texts, Check comesFromServer) {
    const auto request = engine::make<ZvTxHttpRequest>(EHttpRequestType::REST);
    // If the call is sent again after a login, its address is built from this one.
    request->baseUrl = URLUtils::constructURL(AppConfig::Ins().rest_server_base_url, path, params);
    request->setMethod(method);
    request->priority = priorityOf(path);

    const auto say = [name](const char* outcome, const char* text) {
        engine::log("%s!!! %s%s", outcome, name.c_str(), text);
    };
    RestAPIAuthHandler::getInstance().submitRequest(
        request,
        [=](const rapidjson::Document& document, engine::HttpResponse* response) {
            if (!comesFromServer(document, *response)) {
                onAnswer(document, false);
                say("error", texts.failed);
                return;
            }
            try {
                onAnswer(document, true);
                say("success", texts.success);
            } catch (const std::exception&) {
                onAnswer(document, false);
                say("error", texts.threw);
            }
        },
        [=](const rapidjson::Document& document, engine::HttpResponse*) {
            onAnswer(document, false);
            say("error", texts.failed);
        });
}

} // namespace

void restCall(int method, const std::string& name, const std::string& path, const URLParams& params,
              std::function<void(const rapidjson::Document& document, bool success)> onAnswer,
              const RestCallTexts& texts) {
    submit(method, name, path, params, std::move(onAnswer), texts,
           [](const rapidjson::Document& document, const engine::HttpResponse&) {
               return !document.HasParseError() || document.GetParseError() == rapidjson::kParseErrorDocumentEmpty;
           });
}

void restReport(int method, const std::string& name, const std::string& path, const URLParams& params,
                std::function<void(const rapidjson::Document& document, bool success)> onAnswer) {
    submit(
        method, name, path, params, std::move(onAnswer), {},
        [](const rapidjson::Document&, const engine::HttpResponse& response) { return !isLoginPage(response.body()); });
}

bool isLoginPage(std::string_view body) {
    // The first three characters are a byte order mark.
    const size_t first = body.find_first_not_of("\xEF\xBB\xBF \t\r\n");
    return first != std::string_view::npos && body[first] == '<';
}
