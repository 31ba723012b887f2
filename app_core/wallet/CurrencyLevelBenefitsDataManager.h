#pragma once

#include "app_core/wallet/CurrencyLevelBenefits.h"

// The benefits of each fame level. Filled anew at every start.
class CurrencyLevelBenefitsDataManager {
public:
    static CurrencyLevelBenefitsDataManager& getInstance();

    void addLevelCurrencyBenefit(int32_t levelId, const std::shared_ptr<CurrencyLevelBenefits>& benefits);
    // Null when the level has none.
    std::shared_ptr<CurrencyLevelBenefits> getBenefits(int32_t levelId) const;
    // What the player's own league adds to a gain, in percent.
    int64_t getExtraPercentForPlayer(CurrencyLevelBenefits::ECurrencyLevelBenefits kind) const;
    void clearAllBenefits();

private:
    std::map<int32_t, std::shared_ptr<CurrencyLevelBenefits>> benefitsByLevel;
};
