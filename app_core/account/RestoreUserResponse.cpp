#include "app_core/account/RestoreUserResponse.h"

#include "app_core/text/ZvJsonUtils.h"

std::shared_ptr<RestoreUserResponse> RestoreUserResponse::createFromJsonObject(const rapidjson::Value& json) {
    auto response = std::make_shared<RestoreUserResponse>();
    ZvJsonUtils::extractStringFromJson(json, response->textToShow, "textToShow");
    ZvJsonUtils::extractBoolFromJson(json, response->isEligibleForRestore, "isEligibleForRestore");
    return response;
}
