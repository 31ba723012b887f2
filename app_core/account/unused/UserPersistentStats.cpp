/*
 * Builds one statistic record from JSON, using a chain of && so that a failed read leaves the
 * later fields unread.
 */
#include "app_core/account/unused/UserPersistentStats.h"

#include "app_core/text/ZvJsonUtils.h"

std::shared_ptr<UserPersistentStats> UserPersistentStats::createFromJsonObject(const rapidjson::Value& json) {
    auto record = std::make_shared<UserPersistentStats>();
    int64_t type = 0;
    if (ZvJsonUtils::extractInt64FromJson(json, record->userPersistentStatsId, "userPersistentStatsId") &&
        ZvJsonUtils::extractInt64FromJson(json, record->userId, "userId") &&
        ZvJsonUtils::extractInt64FromJson(json, type, "type")) {
        // A number without an enumerator, such as 60, is kept and doesn't become UNKNOWN.
        record->type = static_cast<EPersistentStatType>(type);
        ZvJsonUtils::extractInt64FromJson(json, record->value, "value");
    }
    return record;
}
