#pragma once

#include "app_core/collectables/CollectableDetails.h"

#include <memory>

namespace dep_collectables {

// An entry in the catalogue of first-generation collectables. CollectableV2 is the second generation.
struct Collectable : CollectableDetails {
    std::string collectableId;
    // The name of an ECollectableType.
    std::string type;

    static std::shared_ptr<Collectable> create(const std::string& collectableId, const std::string& type,
                                               const std::string& name, const std::string& description,
                                               int64_t defaultExpirySecs, int64_t maxUserCanHold,
                                               const std::string& costCurrencyId, int64_t costAmount,
                                               const std::string& rewardCurrencyId, int64_t rewardAmount,
                                               int64_t storeListPriority);
    // Returns null if the id is missing. Throws if the value isn't an object.
    static std::shared_ptr<Collectable> createFromJsonObject(const rapidjson::Value& json);
};

} // namespace dep_collectables
