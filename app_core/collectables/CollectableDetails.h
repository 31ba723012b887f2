#pragma once

#include "engine/core/JsonFwd.h"

#include <cstdint>
#include <string>

// What a catalogue says about a collectable, whatever its kind.
struct CollectableDetails {
    std::string name;
    std::string description;
    int64_t defaultExpirySecs = -1;
    int64_t maxUserCanHold = 1;
    // Names of ECurrency, as the catalogue gives them.
    std::string costCurrencyId = "COIN";
    int64_t costAmount = 100;
    std::string rewardCurrencyId = "COIN";
    int64_t rewardAmount = 0;
    int64_t storeListPriority = 1;

    // A member that is missing or has another type keeps its default.
    void readDetails(const rapidjson::Value& json);
};
