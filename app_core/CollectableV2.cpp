/*
 * Builds catalogue entries, either from values given one by one or from a JSON object. Both ways
 * return a new shared entry. The JSON way starts from the defaults of the struct and overwrites
 * what the object supplies.
 */
#include "app_core/CollectableV2.h"

#include "app_core/ZvJsonUtils.h"

std::shared_ptr<CollectableV2> CollectableV2::create(int32_t collectableId, ECollectableTypeV2 type,
                                                     const std::string& name, const std::string& description,
                                                     int64_t defaultExpirySecs, int64_t maxUserCanHold,
                                                     const std::string& costCurrencyId, int64_t costAmount,
                                                     const std::string& rewardCurrencyId, int64_t rewardAmount,
                                                     int64_t storeListPriority) {
    // The values are matched to the fields by position. Reordering fields of the same type in the
    // struct would swap their contents here without a compile error.
    return std::make_shared<CollectableV2>(CollectableV2{collectableId, type, name, description, defaultExpirySecs,
                                                         maxUserCanHold, costCurrencyId, costAmount, rewardCurrencyId,
                                                         rewardAmount, storeListPriority});
}

std::shared_ptr<CollectableV2> CollectableV2::createFromJsonObject(const rapidjson::Value& json) {
    RAPIDJSON_ASSERT(json.IsObject());
    auto entry = std::make_shared<CollectableV2>();
    // The id is the one member that decides about the result; the other extractions may fail
    // without effect on it.
    if (!ZvJsonUtils::extractInt32FromJson(json, entry->collectableId, "collectableId"))
        return nullptr;
    // Read through an integer because the extractor fills an int32_t. The cast checks nothing, so
    // code that switches on the type needs a branch for numbers the enum does not name.
    int32_t type = -1;
    ZvJsonUtils::extractInt32FromJson(json, type, "type");
    entry->type = static_cast<ECollectableTypeV2>(type);
    ZvJsonUtils::extractStringFromJson(json, entry->name, "name");
    ZvJsonUtils::extractStringFromJson(json, entry->description, "description");
    // For example, an object with just collectableId 7 and costAmount 250 yields a cost of 250
    // COIN, a limit of 1 and an expiry of -1.
    ZvJsonUtils::extractInt64FromJson(json, entry->defaultExpirySecs, "defaultExpirySecs");
    ZvJsonUtils::extractInt64FromJson(json, entry->maxUserCanHold, "maxUserCanHold");
    ZvJsonUtils::extractStringFromJson(json, entry->costCurrencyId, "costCurrencyId");
    ZvJsonUtils::extractInt64FromJson(json, entry->costAmount, "costAmount");
    ZvJsonUtils::extractStringFromJson(json, entry->rewardCurrencyId, "rewardCurrencyId");
    ZvJsonUtils::extractInt64FromJson(json, entry->rewardAmount, "rewardAmount");
    ZvJsonUtils::extractInt64FromJson(json, entry->storeListPriority, "storeListPriority");
    return entry;
}
