#pragma once

#include "app_core/wallet/CurrencyLevelBenefits.h"

// The benefits of each level in the fame leagues, such as a higher daily bonus. Loaded again each time the app starts.
class CurrencyLevelBenefitsDataManager {
public:
    static CurrencyLevelBenefitsDataManager& getInstance();

    void addLevelCurrencyBenefit(int32_t levelId, const std::shared_ptr<CurrencyLevelBenefits>& benefits);
    // Returns null if the level has no benefits.
    std::shared_ptr<CurrencyLevelBenefits> getBenefits(int32_t levelId) const;
    // Returns the bonus of the player's current fame level for this kind of gain, in percent.
    int64_t getExtraPercentForPlayer(CurrencyLevelBenefits::ECurrencyLevelBenefits kind) const;
    void clearAllBenefits();

private:
    std::map<int32_t, std::shared_ptr<CurrencyLevelBenefits>> benefitsByLevel;
};
