#pragma once

#include "Classes/store/ShopItem.h"

// What the tabs of the shop offer, and until when.
class ShopItemConfig {
public:
    // Of a damaged one, what was read before the damage.
    static std::shared_ptr<ShopItemConfig> createFromJsonObject(const rapidjson::Value& json);
    void populateFromJson(const rapidjson::Value& json);
    void setDefaultValues() { validTillServerTimeSeconds = -1; }
    // After the items changed. Of two with one id the later counts.
    void updateDerivedMap();
    // Null when there is none.
    std::shared_ptr<ShopItem> getShopItemByID(int32_t id);

    // Ids by the number of a tab, in the order of their tiles.
    std::map<int32_t, std::vector<int32_t>> tabShopItemMap;
    std::vector<std::shared_ptr<ShopItem>> shopItems;
    int64_t validTillServerTimeSeconds = -1;

private:
    std::map<int32_t, std::shared_ptr<ShopItem>> itemsById;
};
