#include "app_core/account/UserDataDeletionRequestResponse.h"

#include "app_core/text/ZvJsonUtils.h"

std::shared_ptr<UserDataDeletionRequestResponse>
UserDataDeletionRequestResponse::createFromJsonObject(const rapidjson::Value& json) {
    auto response = std::make_shared<UserDataDeletionRequestResponse>();
    ZvJsonUtils::extractBoolFromJson(json, response->success, "success");
    return response;
}
