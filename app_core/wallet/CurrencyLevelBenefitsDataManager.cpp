#include "app_core/wallet/CurrencyLevelBenefitsDataManager.h"

CurrencyLevelBenefitsDataManager& CurrencyLevelBenefitsDataManager::getInstance() {
    static CurrencyLevelBenefitsDataManager instance;
    return instance;
}

void CurrencyLevelBenefitsDataManager::addLevelCurrencyBenefit(int32_t levelId,
                                                               const std::shared_ptr<CurrencyLevelBenefits>& benefits) {
    benefitsByLevel[levelId] = benefits;
}

std::shared_ptr<CurrencyLevelBenefits> CurrencyLevelBenefitsDataManager::getBenefits(int32_t levelId) const {
    const auto found = benefitsByLevel.find(levelId);
    return found == benefitsByLevel.end() ? nullptr : found->second;
}

void CurrencyLevelBenefitsDataManager::clearAllBenefits() {
    benefitsByLevel.clear();
}
