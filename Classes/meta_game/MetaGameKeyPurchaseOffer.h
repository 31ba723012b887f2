#pragma once

#include "Classes/meta_game/ConfigRecord.h"

// What a purchase brings to the player of the small games.
struct MetaGamePurchase {
    int32_t id = -1;
    // Besides the keys.
    GenericPrize::Prizes prizes;
    int64_t numOfKeys = 0;
    std::string productId;

protected:
    // Errors are logged under the record's name.
    bool populate(const char* recordName, const rapidjson::Value& json,
                  const std::shared_ptr<GenericPrizeValidator>& validator);
};

// Keys that the shop of the event sells.
class MetaGameKeyPurchaseOffer : public MetaGamePurchase, public ConfigRecord<MetaGameKeyPurchaseOffer> {
public:
    bool populateFromJson(const rapidjson::Value& json, const std::shared_ptr<GenericPrizeValidator>& validator) {
        return populate("MetaGameKeyPurchaseOffer", json, validator);
    }
};

// A step of the offers that grow with each purchase. The first has id 1.
class MetaGamePurchaseLevel : public MetaGamePurchase, public ConfigRecord<MetaGamePurchaseLevel> {
public:
    bool populateFromJson(const rapidjson::Value& json, const std::shared_ptr<GenericPrizeValidator>& validator) {
        return populate("MetaGamePurchaseLevel", json, validator);
    }
};
