#pragma once

#include "app_core/collectables/CollectableDetails.h"
#include "app_core/collectables/ECollectableTypeV2.h"

#include <memory>

// An entry of the collectables' catalogue.
struct CollectableV2 : CollectableDetails {
    int32_t collectableId = -1;
    ECollectableTypeV2 type = ECollectableTypeV2::UNKNOWN;

    static std::shared_ptr<CollectableV2>
    create(int32_t collectableId, ECollectableTypeV2 type, const std::string& name, const std::string& description,
           int64_t defaultExpirySecs, int64_t maxUserCanHold, const std::string& costCurrencyId, int64_t costAmount,
           const std::string& rewardCurrencyId, int64_t rewardAmount, int64_t storeListPriority);
    // Returns null if the id is missing. Throws if the value isn't an object.
    static std::shared_ptr<CollectableV2> createFromJsonObject(const rapidjson::Value& json);
};
