/*
 * Finds the player's bonus in two steps, first the benefits of a level and then the percentage of
 * one kind. The level is read from the wallet on each call, so nothing here needs an update when
 * it changes.
 */
#include "app_core/wallet/CurrencyLevelBenefitsDataManager.h"
#include "app_core/wallet/UserCurrencyManager.h"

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

int64_t
CurrencyLevelBenefitsDataManager::getExtraPercentForPlayer(CurrencyLevelBenefits::ECurrencyLevelBenefits kind) const {
    const auto benefits = getBenefits(UserCurrencyManager::getInstance().getUserLevelInteger(ECurrency::FAMEPOINTS));
    return benefits ? benefits->getBenefitAmount(kind) : 0;
}

// Drops only the map's references, so benefits that a caller still holds stay alive.
void CurrencyLevelBenefitsDataManager::clearAllBenefits() {
    benefitsByLevel.clear();
}
