/*
 * Turns the shop's JSON into tabs, items and an expiry time, and finds items by their id.
 * createFromJsonObject() fills the lists and then derives the id map from them. getShopItemByID()
 * derives it only while it is empty.
 */
#include "Classes/store/ShopItemConfig.h"

#include "app_core/text/Utils.h"
#include "app_core/text/ZvJsonUtils.h"
#include "engine/core/Core.h"

std::shared_ptr<ShopItemConfig> ShopItemConfig::createFromJsonObject(const rapidjson::Value& json) {
    auto config = std::make_shared<ShopItemConfig>();
    config->populateFromJson(json);
    config->updateDerivedMap();
    return config;
}

void ShopItemConfig::populateFromJson(const rapidjson::Value& json) {
    try {
        setDefaultValues();
        ZvJsonUtils::extractInt64FromJson(json, validTillServerTimeSeconds, "validTillServerTimeSeconds");
        std::map<std::string, std::vector<int32_t>> tabs;
        ZvJsonUtils::extractMapOfStringToInt32VectorFromJson(json, tabs, "tabShopItemMap");
        // JSON keys are strings, so the tab "2" becomes the number 2.
        for (const auto& [tab, ids] : tabs)
            tabShopItemMap[Utils::stringToInt(tab)] = ids;
        // The assignment happens only after all items have been read: if one throws, the time and
        // the tabs stay, but none of the new items is taken over.
        if (const auto items = json.FindMember("shopItems"); items != json.MemberEnd() && items->value.IsArray())
            shopItems = ShopItem::createVectorFromJsonObject(items->value);
    } catch (const std::logic_error&) {
        engine::log("ShopItemConfig : populateFromJson : Exception while json parsing");
    }
}

void ShopItemConfig::updateDerivedMap() {
    for (const auto& item : shopItems)
        itemsById[item->itemID] = item;
}

std::shared_ptr<ShopItem> ShopItemConfig::getShopItemByID(int32_t id) {
    if (itemsById.empty())
        updateDerivedMap();
    const auto found = itemsById.find(id);
    return found == itemsById.end() ? nullptr : found->second;
}
