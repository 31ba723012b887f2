#include "app_core/http/RestGet.h"

#include "engine/http/HttpRequest.h"

void restGet(const std::string& name, const std::string& path, const URLParams& params,
             std::function<void(const rapidjson::Document& document, bool success)> onAnswer,
             const RestGetTexts& texts) {
    restCall(engine::HttpRequest::GET, name, path, params, std::move(onAnswer), texts);
}
