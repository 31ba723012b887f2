#include "app_core/http/RestCall.h"

#include "app_core/http/RestAPIAuthHandler.h"
#include "app_core/http/URLUtils.h"
#include "app_core/http/ZvTxHttpRequest.h"
#include "app_core/settings/AppConfig.h"
#include "engine/core/Core.h"
#include "engine/core/Json.h"
#include "engine/core/RefPtr.h"

void restCall(int method, const std::string& name, const std::string& path, const URLParams& params,
              std::function<void(const rapidjson::Document& document, bool success)> onAnswer,
              const RestCallTexts& texts) {
    const auto request = engine::make<ZvTxHttpRequest>(EHttpRequestType::REST);
    // If the call is sent again after a login, its address is built from this one.
    request->baseUrl = URLUtils::constructURL(AppConfig::Ins().rest_server_base_url, path, params);
    request->setMethod(method);

    const auto say = [name](const char* outcome, const char* text) {
        engine::log("%s!!! %s%s", outcome, name.c_str(), text);
    };
    RestAPIAuthHandler::getInstance().submitRequest(
        request,
        [=](const rapidjson::Document& document, engine::HttpResponse*) {
            if (!comesFromServer(document)) {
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

bool comesFromServer(const rapidjson::Document& answer) {
    return !answer.HasParseError() || answer.GetParseError() == rapidjson::kParseErrorDocumentEmpty;
}
