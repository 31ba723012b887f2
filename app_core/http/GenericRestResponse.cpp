/*
 * Turns the backend's JSON status object into a GenericRestResponse and converts the status to and
 * from its text.
 */
#include "app_core/http/GenericRestResponse.h"

#include "app_core/text/ZvJsonUtils.h"

std::string GenericRestResponse::EResponseStatus_toString(EResponseStatus status) {
    return status == EResponseStatus::ERROR ? "ERROR" : "OK";
}

GenericRestResponse::EResponseStatus GenericRestResponse::EResponseStatus_fromString(const std::string& text) {
    return text == "ERROR" ? EResponseStatus::ERROR : EResponseStatus::OK;
}

std::shared_ptr<GenericRestResponse> GenericRestResponse::createFromJsonObject(const rapidjson::Value& json) {
    RAPIDJSON_ASSERT(json.IsObject());
    auto response = std::make_shared<GenericRestResponse>();
    std::string statusText;
    // Only the exact, case-sensitive text "ERROR" gives a failure, so if statusText stays empty,
    // the response counts as OK.
    ZvJsonUtils::extractStringFromJson(json, statusText, "status");
    response->status = EResponseStatus_fromString(statusText);
    ZvJsonUtils::extractStringFromJson(json, response->errorDescription, "errorDescription");
    return response;
}
