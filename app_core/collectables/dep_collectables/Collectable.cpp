/*
 * Builds first-generation catalogue entries, either from separate values or from a JSON object.
 * Both ways fill the shared details of the base struct as well as the id and type.
 */
#include "app_core/collectables/dep_collectables/Collectable.h"

#include "app_core/text/ZvJsonUtils.h"

namespace dep_collectables {

std::shared_ptr<Collectable> Collectable::create(const std::string& collectableId, const std::string& type,
                                                 const std::string& name, const std::string& description,
                                                 int64_t defaultExpirySecs, int64_t maxUserCanHold,
                                                 const std::string& costCurrencyId, int64_t costAmount,
                                                 const std::string& rewardCurrencyId, int64_t rewardAmount,
                                                 int64_t storeListPriority) {
    // The inner braces fill the base struct by position. Two neighbours of the same type, such as
    // name and description, could be swapped without a compile error.
    return std::make_shared<Collectable>(
        Collectable{{name, description, defaultExpirySecs, maxUserCanHold, costCurrencyId, costAmount, rewardCurrencyId,
                     rewardAmount, storeListPriority},
                    collectableId,
                    type});
}

std::shared_ptr<Collectable> Collectable::createFromJsonObject(const rapidjson::Value& json) {
    RAPIDJSON_ASSERT(json.IsObject());
    auto entry = std::make_shared<Collectable>();
    if (!ZvJsonUtils::extractStringFromJson(json, entry->collectableId, "collectableId"))
        return nullptr;
    // Only the id is required. The type is stored as text and isn't checked against the enum here.
    ZvJsonUtils::extractStringFromJson(json, entry->type, "type");
    entry->readDetails(json);
    return entry;
}

} // namespace dep_collectables
