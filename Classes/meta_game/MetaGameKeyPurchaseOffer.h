#pragma once

#include "Classes/meta_game/ConfigRecord.h"

// What the player gets for a purchase in the mini-game event.
struct MetaGamePurchase {
    int32_t id = -1;
    // Prizes that the player gets in addition to the keys.
    GenericPrize::Prizes prizes;
    int64_t numOfKeys = 0;
    std::string productId;

protected:
    // Reads the members from JSON. Returns false if one is missing or invalid. `recordName` appears in error messages.
    bool populate(const char* recordName, const rapidjson::Value& json,
                  const std::shared_ptr<GenericPrizeValidator>& validator);
};

// An offer in the event's key shop.
class MetaGameKeyPurchaseOffer : public MetaGamePurchase, public ConfigRecord<MetaGameKeyPurchaseOffer> {
public:
    bool populateFromJson(const rapidjson::Value& json, const std::shared_ptr<GenericPrizeValidator>& validator) {
        return populate("MetaGameKeyPurchaseOffer", json, validator);
    }
};

// One level in a series of offers. Each purchase leads to the next level. The first one has id 1.
class MetaGamePurchaseLevel : public MetaGamePurchase, public ConfigRecord<MetaGamePurchaseLevel> {
public:
    bool populateFromJson(const rapidjson::Value& json, const std::shared_ptr<GenericPrizeValidator>& validator) {
        return populate("MetaGamePurchaseLevel", json, validator);
    }
};
