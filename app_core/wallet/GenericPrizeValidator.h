#pragma once

#include "app_core/wallet/ECurrency.h"
#include "app_core/wallet/GenericPrize.h"

// What a feature may give away. Whoever reads prizes from a configuration keeps only those that pass. A new validator
// lets nothing pass.
class GenericPrizeValidator {
public:
    void addValidCurrency(ECurrency currency) { validCurrencies.push_back(currency); }
    void addValidTreasureBoxes(int32_t boxId) { validTreasureBoxIds.push_back(boxId); }
    // Both ends count.
    void addValidCollectableV2Range(int32_t first, int32_t last) { validCollectableV2Ranges.emplace_back(first, last); }

    bool isRewardValid(const std::shared_ptr<GenericPrize>& prize) const;
    GenericPrize::Prizes getValidRewards(const GenericPrize::Prizes& prizes) const;

private:
    std::vector<ECurrency> validCurrencies;
    std::vector<int32_t> validTreasureBoxIds;
    std::vector<std::pair<int32_t, int32_t>> validCollectableV2Ranges;
};
