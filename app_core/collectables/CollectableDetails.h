#pragma once

#include "engine/core/JsonFwd.h"

#include <cstdint>
#include <string>

// The catalogue data that all collectables have in common.
struct CollectableDetails {
    std::string name;
    std::string description;
    int64_t defaultExpirySecs = -1;
    int64_t maxUserCanHold = 1;
    // costCurrencyId and rewardCurrencyId are names of ECurrency values.
    std::string costCurrencyId = "COIN";
    int64_t costAmount = 100;
    std::string rewardCurrencyId = "COIN";
    int64_t rewardAmount = 0;
    int64_t storeListPriority = 1;

    // Members that are missing or have the wrong type keep their defaults.
    void readDetails(const rapidjson::Value& json);
};
