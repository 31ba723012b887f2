/*
 * Turns one JSON object into a shared response with a text, a restore flag, user records and
 * account ids. The extractors' results are not looked at, so an absent member does not stop the
 * rest.
 */
#include "app_core/AllConnectedAccountsResponse.h"

#include "app_core/JsonMembers.h"
#include "app_core/User.h"
#include "app_core/ZvJsonUtils.h"

std::shared_ptr<AllConnectedAccountsResponse>
AllConnectedAccountsResponse::createFromJsonObject(const rapidjson::Value& json) {
    auto response = std::make_shared<AllConnectedAccountsResponse>();
    ZvJsonUtils::extractStringFromJson(json, response->textToShow, "textToShow");
    ZvJsonUtils::extractBoolFromJson(json, response->isEligibleForRestore, "isEligibleForRestore");
    readRecords(json, "userList", response->userList);
    ZvJsonUtils::extractInt64VectorFromJson(json, response->connectedAccountIdList, "connectedAccountIdList");
    return response;
}
