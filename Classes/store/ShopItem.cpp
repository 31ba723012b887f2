/*
 * Reads the shop's items from JSON into plain fields and maps. Both factories go through
 * populateFromJson(), which sets defaults and then reads each field from the member of the same
 * name. The getters look up a key in one of the maps and fall back to the caller's default.
 */
#include "Classes/store/ShopItem.h"

#include "app_core/text/ZvJsonUtils.h"
#include "app_core/wallet/GenericPrizeValidator.h"

namespace {

template <typename Value>
Value find(const std::map<std::string, Value>& map, const std::string& key, const Value& defaultValue) {
    // A single lookup serves the check and the value. Unlike operator[], it works on a const map
    // and adds no entry.
    const auto found = map.find(key);
    return found == map.end() ? defaultValue : found->second;
}

} // namespace

std::shared_ptr<ShopItem> ShopItem::createFromJsonObject(const rapidjson::Value& json) {
    auto item = std::make_shared<ShopItem>();
    // The result is ignored, so an item without an id or type is returned too.
    item->populateFromJson(json);
    return item;
}

std::vector<std::shared_ptr<ShopItem>> ShopItem::createVectorFromJsonObject(const rapidjson::Value& json) {
    std::vector<std::shared_ptr<ShopItem>> items;
    if (json.IsArray())
        for (const rapidjson::Value& element : json.GetArray())
            items.push_back(createFromJsonObject(element));
    return items;
}

bool ShopItem::populateFromJson(const rapidjson::Value& json) {
    setDefaultValues();
    int32_t number = -1;
    // If the id is missing, && skips the type, and `number` keeps its -1.
    const bool isWhole = ZvJsonUtils::extractInt32FromJson(json, itemID, "itemID") &&
                         ZvJsonUtils::extractInt32FromJson(json, number, "type");
    type = EShopItemType{number};
    readPrizes(json, "rewards", nullptr, rewards);
    readPrizes(json, "prices", nullptr, prices);
    readPrizes(json, "cutPrices", nullptr, cutPrices);
    ZvJsonUtils::extractStringMapFromJson(json, stringMap, "stringMap");
    ZvJsonUtils::extractInt64MapFromJson(json, stringToInt64Map, "stringToInt64Map");
    ZvJsonUtils::extractInt64MapFromJson(json, eligibilityCriteriaMap, "eligibilityCriteriaMap");
    return isWhole;
}

void ShopItem::setDefaultValues() {
    itemID = -1;
    type = EShopItemType::UNKNOWN;
    rewards.clear();
    prices.clear();
    stringMap.clear();
}

std::string ShopItem::getStringFromStringMap(const std::string& key, const std::string& defaultValue) const {
    return find(stringMap, key, defaultValue);
}

int64_t ShopItem::getInt64FromMap(const std::string& key, int64_t defaultValue) const {
    return find(stringToInt64Map, key, defaultValue);
}
