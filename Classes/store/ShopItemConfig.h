#pragma once

#include "Classes/store/ShopItem.h"

// What the tabs of the shop offer, and until when.
class ShopItemConfig {
public:
    // If the JSON is invalid, the returned object contains what was read before the error.
    static std::shared_ptr<ShopItemConfig> createFromJsonObject(const rapidjson::Value& json);
    void populateFromJson(const rapidjson::Value& json);
    void setDefaultValues() { validTillServerTimeSeconds = -1; }
    // Updates the map for getShopItemByID(). Call it after the items have changed. If two have the same id, the later
    // one counts.
    void updateDerivedMap();
    // Returns null for an unknown id.
    std::shared_ptr<ShopItem> getShopItemByID(int32_t id);

    // Item ids by the number of the tab, in the order of the tiles.
    std::map<int32_t, std::vector<int32_t>> tabShopItemMap;
    std::vector<std::shared_ptr<ShopItem>> shopItems;
    int64_t validTillServerTimeSeconds = -1;

private:
    std::map<int32_t, std::shared_ptr<ShopItem>> itemsById;
};
