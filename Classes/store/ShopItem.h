#pragma once

#include "Classes/store/EShopItemType.h"
#include "app_core/wallet/GenericPrize.h"

#include <map>

// Something that the shop sells for chips or gems. The maps describe the look of its tile.
class ShopItem {
public:
    using Numbers = std::map<std::string, int64_t>;

    // Throws if the value isn't an object. Missing members keep their defaults.
    static std::shared_ptr<ShopItem> createFromJsonObject(const rapidjson::Value& json);
    static std::vector<std::shared_ptr<ShopItem>> createVectorFromJsonObject(const rapidjson::Value& json);
    // Returns false if the id or the type is missing.
    bool populateFromJson(const rapidjson::Value& json);
    void setDefaultValues();

    std::string getStringFromStringMap(const std::string& key, const std::string& defaultValue) const;
    int64_t getInt64FromMap(const std::string& key, int64_t defaultValue) const;
    const Numbers& getEligibilityCriteriaMap() const { return eligibilityCriteriaMap; }

    int32_t itemID = -1;
    EShopItemType type = EShopItemType::UNKNOWN;
    // Each price belongs to the reward with the same index. Players don't pay for rewards that they already own.
    GenericPrize::Prizes rewards;
    GenericPrize::Prizes prices;
    // Earlier prices, shown crossed out.
    GenericPrize::Prizes cutPrices;
    std::map<std::string, std::string> stringMap;
    Numbers stringToInt64Map;
    Numbers eligibilityCriteriaMap;
};
