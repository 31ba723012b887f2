/*
 * Builds a player's record from one entry of the server's list, refusing entries that can't be
 * identified.
 */
#include "app_core/collectables/UserCollectableV2.h"

#include "app_core/text/ZvJsonUtils.h"

std::shared_ptr<UserCollectableV2> UserCollectableV2::createFromJsonObject(const rapidjson::Value& json) {
    RAPIDJSON_ASSERT(json.IsObject());
    auto record = std::make_shared<UserCollectableV2>();
    if (!ZvJsonUtils::extractInt64FromJson(json, record->userCollectableId, "userCollectableId") ||
        !ZvJsonUtils::extractInt64FromJson(json, record->userId, "userId") ||
        !ZvJsonUtils::extractInt32FromJson(json, record->collectableId, "collectableId"))
        return nullptr;
    // Unlike the ids, the count is optional: the result isn't checked, so its absence doesn't
    // reject the record.
    ZvJsonUtils::extractInt64FromJson(json, record->count, "count");
    return record;
}
