/*
 * Turns a JSON object into a collection of statistics that can be looked up by field name.
 */
#include "app_core/account/unused/UserKeyValueDataCollection.h"

#include "app_core/text/ZvJsonUtils.h"

std::shared_ptr<UserKeyValueDataCollection>
UserKeyValueDataCollection::createFromJsonObject(const rapidjson::Value& json) {
    const auto list = json.FindMember("userKeyValueDatas");
    // The test for MemberEnd has to come first, because the end iterator must not be dereferenced.
    if (list == json.MemberEnd() || !list->value.IsArray())
        return nullptr;
    auto collection = std::make_shared<UserKeyValueDataCollection>();
    for (const rapidjson::Value& entry : list->value.GetArray()) {
        const auto data = UserKeyValueData::createFromJsonObject(entry);
        // If two entries have the same field name, the later one replaces the earlier one.
        collection->dataByName[data->fieldName] = data;
    }
    ZvJsonUtils::extractInt64FromJson(json, collection->userId, "userId");
    ZvJsonUtils::extractBoolFromJson(json, collection->shownToOthers, "areStatsPublic");
    return collection;
}

std::shared_ptr<UserKeyValueData> UserKeyValueDataCollection::getUKVDataForKey(const std::string& fieldName) const {
    const auto found = dataByName.find(fieldName);
    return found == dataByName.end() ? nullptr : found->second;
}
