#pragma once

#include "app_core/wallet/ECurrency.h"
#include "app_core/wallet/GenericPrize.h"
#include "engine/core/Json.h"

// Checks which prizes a feature may give. Code that reads prizes from a configuration keeps only the valid ones. A new
// validator accepts nothing.
class GenericPrizeValidator {
public:
    void addValidCurrency(ECurrency currency) { validCurrencies.push_back(currency); }
    void addValidTreasureBoxes(int32_t boxId) { validTreasureBoxIds.push_back(boxId); }
    // Accepts the collectables with the ids from first to last, both included.
    void addValidCollectableV2Range(int32_t first, int32_t last) { validCollectableV2Ranges.emplace_back(first, last); }

    bool isRewardValid(const std::shared_ptr<GenericPrize>& prize) const;
    GenericPrize::Prizes getValidRewards(const GenericPrize::Prizes& prizes) const;

private:
    std::vector<ECurrency> validCurrencies;
    std::vector<int32_t> validTreasureBoxIds;
    std::vector<std::pair<int32_t, int32_t>> validCollectableV2Ranges;
};

// Reads the list of prizes stored under `key`, without those that the validator rejects. If the validator is null, all
// are kept. If there is no such list, returns false and leaves `out` unchanged.
bool readPrizes(const rapidjson::Value& json, const char* key, const std::shared_ptr<GenericPrizeValidator>& validator,
                GenericPrize::Prizes& out);
