#pragma once

#include "engine/core/Json.h"

#include <cstdint>
#include <map>
#include <memory>
#include <vector>

enum class ECurrencySource : int32_t;

// The rules for filling the piggy bank. Each list has one value per level of the bank. Higher levels use the last
// value.
class PiggyBankConfig {
public:
    // Returns null if "deltaUpperLimits" is missing or has an invalid element. Invalid elements of the other lists are
    // skipped.
    static std::shared_ptr<PiggyBankConfig> createFromJsonObject(const rapidjson::Value& json);
    bool populateFromJson(const rapidjson::Value& json);
    void setDefaultValues() {}

    // The number of chips that fit into the bank.
    std::vector<int64_t> storageLimits;
    // The fraction of the chips that goes into the bank when the player wins, loses or pays a buy-in. The key says
    // which of these happened, and in which game. If a key is missing, nothing is saved for it.
    std::map<ECurrencySource, std::vector<float>> contributionFactors;
    // The most chips that a single win, loss or buy-in adds.
    std::vector<int64_t> deltaUpperLimits;
    // The chips that are in the bank when a level begins.
    std::vector<int64_t> oneTimeAdditions;
};
