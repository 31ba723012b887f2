#pragma once

#include <cstdint>
#include <map>
#include <memory>

// The bonuses, in percent, that players get for their level in the fame leagues, for instance on the daily bonus.
class CurrencyLevelBenefits {
public:
    enum class ECurrencyLevelBenefits : int32_t {
        EXTRA_PERCENT_PURCHASE = 0,
        EXTRA_PERCENT_SPIN_WHEEL = 1,
        EXTRA_PERCENT_SECRET_GIFT = 2,
        EXTRA_PERCENT_DAILY_BONUS = 3,
    };

    static std::shared_ptr<CurrencyLevelBenefits> create(int32_t levelId);

    int32_t getLevelId() const { return levelId; }
    void addBenefit(ECurrencyLevelBenefits kind, int64_t percent);
    // Returns 0 if the level doesn't have this benefit.
    int64_t getBenefitAmount(ECurrencyLevelBenefits kind) const;

private:
    int32_t levelId = 0;
    std::map<ECurrencyLevelBenefits, int64_t> percents;
};
