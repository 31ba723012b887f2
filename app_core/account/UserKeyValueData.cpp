/*
 * Copies one statistic from JSON into a new record and ignores whether each member could be read,
 * so a partly filled record is returned too.
 */
#include "app_core/account/UserKeyValueData.h"

#include "app_core/text/ZvJsonUtils.h"

std::shared_ptr<UserKeyValueData> UserKeyValueData::createFromJsonObject(const rapidjson::Value& json) {
    // Checked before the record is created, because the extractors look up members by name.
    RAPIDJSON_ASSERT(json.IsObject());
    auto record = std::make_shared<UserKeyValueData>();
    ZvJsonUtils::extractStringFromJson(json, record->id, "id");
    ZvJsonUtils::extractInt64FromJson(json, record->userId, "userId");
    ZvJsonUtils::extractStringFromJson(json, record->fieldName, "fieldName");
    ZvJsonUtils::extractInt64FromJson(json, record->fieldNumericValue, "fieldNumericValue");
    return record;
}
