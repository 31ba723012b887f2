/*
 * Keeps one percentage for each kind of bonus. Adding a kind again replaces its percentage rather
 * than summing the two, and reading a missing kind doesn't insert an entry.
 */
#include "app_core/wallet/CurrencyLevelBenefits.h"

std::shared_ptr<CurrencyLevelBenefits> CurrencyLevelBenefits::create(int32_t levelId) {
    auto benefits = std::make_shared<CurrencyLevelBenefits>();
    benefits->levelId = levelId;
    return benefits;
}

void CurrencyLevelBenefits::addBenefit(ECurrencyLevelBenefits kind, int64_t percent) {
    percents[kind] = percent;
}

int64_t CurrencyLevelBenefits::getBenefitAmount(ECurrencyLevelBenefits kind) const {
    const auto found = percents.find(kind);
    return found == percents.end() ? 0 : found->second;
}
