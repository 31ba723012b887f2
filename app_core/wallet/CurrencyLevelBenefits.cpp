#include "app_core/wallet/CurrencyLevelBenefits.h"

void CurrencyLevelBenefits::addBenefit(ECurrencyLevelBenefits kind, int64_t percent) {
    percents[kind] = percent;
}

int64_t CurrencyLevelBenefits::getBenefitAmount(ECurrencyLevelBenefits kind) const {
    const auto found = percents.find(kind);
    return found == percents.end() ? 0 : found->second;
}
