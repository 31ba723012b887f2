/*
 * Builds catalogue entries from separate values or from a JSON object, with the common fields
 * stored in the CollectableDetails part.
 */
#include "app_core/collectables/CollectableV2.h"

#include "app_core/text/ZvJsonUtils.h"

std::shared_ptr<CollectableV2> CollectableV2::create(int32_t collectableId, ECollectableTypeV2 type,
                                                     const std::string& name, const std::string& description,
                                                     int64_t defaultExpirySecs, int64_t maxUserCanHold,
                                                     const std::string& costCurrencyId, int64_t costAmount,
                                                     const std::string& rewardCurrencyId, int64_t rewardAmount,
                                                     int64_t storeListPriority) {
    // The inner braces fill the base by position, in the order in which it declares its fields.
    // Swapping two fields of the same type there, such as costAmount and rewardAmount, would still
    // compile but mix up their values.
    return std::make_shared<CollectableV2>(
        CollectableV2{{name, description, defaultExpirySecs, maxUserCanHold, costCurrencyId, costAmount,
                       rewardCurrencyId, rewardAmount, storeListPriority},
                      collectableId,
                      type});
}

std::shared_ptr<CollectableV2> CollectableV2::createFromJsonObject(const rapidjson::Value& json) {
    RAPIDJSON_ASSERT(json.IsObject());
    auto entry = std::make_shared<CollectableV2>();
    if (!ZvJsonUtils::extractInt32FromJson(json, entry->collectableId, "collectableId"))
        return nullptr;
    // Starts as the number of UNKNOWN, for entries without a type. Numbers that the enum doesn't
    // name are kept.
    int32_t type = -1;
    ZvJsonUtils::extractInt32FromJson(json, type, "type");
    entry->type = static_cast<ECollectableTypeV2>(type);
    entry->readDetails(json);
    return entry;
}
