#pragma once

#include "app_core/ECollectableTypeV2.h"
#include "engine/core/JsonFwd.h"

#include <memory>
#include <string>

// An entry of the collectables' catalogue.
struct CollectableV2 {
    int32_t collectableId = -1;
    ECollectableTypeV2 type = ECollectableTypeV2::UNKNOWN;
    std::string name;
    std::string description;
    int64_t defaultExpirySecs = -1;
    int64_t maxUserCanHold = 1;
    // Names of ECurrency, as the file gives them.
    std::string costCurrencyId = "COIN";
    int64_t costAmount = 100;
    std::string rewardCurrencyId = "COIN";
    int64_t rewardAmount = 0;
    int64_t storeListPriority = 1;

    static std::shared_ptr<CollectableV2>
    create(int32_t collectableId, ECollectableTypeV2 type, const std::string& name, const std::string& description,
           int64_t defaultExpirySecs, int64_t maxUserCanHold, const std::string& costCurrencyId, int64_t costAmount,
           const std::string& rewardCurrencyId, int64_t rewardAmount, int64_t storeListPriority);
    // A member that is missing or has another type keeps its default. Null without an id; throws when the value is no
    // object.
    static std::shared_ptr<CollectableV2> createFromJsonObject(const rapidjson::Value& json);
};
