#pragma once

#include "engine/core/Json.h"

#include <cstdint>
#include <map>
#include <memory>
#include <vector>

enum class ECurrencySource : int32_t;

// How the piggy bank fills. Every list has a value for each of its levels; the last one holds on above them.
class PiggyBankConfig {
public:
    // Null without a clean list of "deltaUpperLimits". In the others an element of the wrong kind is dropped.
    static std::shared_ptr<PiggyBankConfig> createFromJsonObject(const rapidjson::Value& json);
    bool populateFromJson(const rapidjson::Value& json);
    void setDefaultValues() {}

    // How much it holds.
    std::vector<int64_t> storageLimits;
    // What an event's chips are multiplied with. A source that is missing saves nothing.
    std::map<ECurrencySource, std::vector<float>> contributionFactors;
    // The most that one event saves.
    std::vector<int64_t> deltaUpperLimits;
    // What a level begins with.
    std::vector<int64_t> oneTimeAdditions;
};
