#pragma once

#include "Classes/store/EShopItemType.h"
#include "app_core/wallet/GenericPrize.h"

#include <map>

// Something that the shop gives for chips or gems. How its tile looks stands in its maps.
class ShopItem {
public:
    using Numbers = std::map<std::string, int64_t>;

    // A value that is no object throws. Members that are not there keep their defaults.
    static std::shared_ptr<ShopItem> createFromJsonObject(const rapidjson::Value& json);
    static std::vector<std::shared_ptr<ShopItem>> createVectorFromJsonObject(const rapidjson::Value& json);
    // Whether it found an id and a type.
    bool populateFromJson(const rapidjson::Value& json);
    void setDefaultValues();

    std::string getStringFromStringMap(const std::string& key, const std::string& defaultValue) const;
    int64_t getInt64FromMap(const std::string& key, int64_t defaultValue) const;
    const Numbers& getEligibilityCriteriaMap() const { return eligibilityCriteriaMap; }

    int32_t itemID = -1;
    EShopItemType type = EShopItemType::UNKNOWN;
    // Each price belongs to the reward at its place: who owns that one doesn't pay for it.
    GenericPrize::Prizes rewards;
    GenericPrize::Prizes prices;
    // Earlier prices, shown crossed out.
    GenericPrize::Prizes cutPrices;
    std::map<std::string, std::string> stringMap;
    Numbers stringToInt64Map;
    Numbers eligibilityCriteriaMap;
};
