/*
 * Builds a player's record from a JSON object, and returns null as soon as one of the three ids
 * can't be read.
 */
#include "app_core/collectables/dep_collectables/UserCollectable.h"

#include "app_core/text/ZvJsonUtils.h"

namespace dep_collectables {

std::shared_ptr<UserCollectable> UserCollectable::createFromJsonObject(const rapidjson::Value& json) {
    RAPIDJSON_ASSERT(json.IsObject());
    auto record = std::make_shared<UserCollectable>();
    if (!ZvJsonUtils::extractInt64FromJson(json, record->userCollectableId, "userCollectableId") ||
        !ZvJsonUtils::extractInt64FromJson(json, record->userId, "userId") ||
        !ZvJsonUtils::extractStringFromJson(json, record->collectableId, "collectableId"))
        return nullptr;
    // These two results are ignored, because a record without a count or an expiry time is still
    // accepted.
    ZvJsonUtils::extractInt64FromJson(json, record->count, "count");
    ZvJsonUtils::extractInt64FromJson(json, record->expiresAtTimestampSecs, "expiresAtTimestampSecs");
    return record;
}

} // namespace dep_collectables
