/*
 * Gathers a restore offer from one JSON object: a text, a flag, the users and the account ids.
 */
#include "app_core/account/AllConnectedAccountsResponse.h"

#include "app_core/account/User.h"
#include "app_core/text/JsonMembers.h"
#include "app_core/text/ZvJsonUtils.h"

std::shared_ptr<AllConnectedAccountsResponse>
AllConnectedAccountsResponse::createFromJsonObject(const rapidjson::Value& json) {
    auto response = std::make_shared<AllConnectedAccountsResponse>();
    ZvJsonUtils::extractStringFromJson(json, response->textToShow, "textToShow");
    ZvJsonUtils::extractBoolFromJson(json, response->isEligibleForRestore, "isEligibleForRestore");
    // Here the key comes before the target, the reverse of the ZvJsonUtils calls. If this throws,
    // the half-filled response is freed.
    readRecords(json, "userList", response->userList);
    ZvJsonUtils::extractInt64VectorFromJson(json, response->connectedAccountIdList, "connectedAccountIdList");
    return response;
}
