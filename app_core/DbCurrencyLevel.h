#pragma once

#include "app_core/ECurrency.h"

#include <memory>
#include <vector>

// A level of a currency: the range of balances that belongs to it, and what it brings.
struct DbCurrencyLevel {
    ECurrency currencyId = ECurrency::COIN;
    int32_t levelId = 0;
    // Both ends count; -1 means no upper end.
    int64_t min = 0;
    int64_t max = 0;
    std::string name;
    int64_t rewardAmount1 = 0;
    int64_t rewardAmount2 = 0;
    std::string extraText;
    // From here on the player is safe from falling back; negative where a level has no such amount.
    int64_t safeAmount = 0;

    // Null when there is no such level.
    static std::shared_ptr<DbCurrencyLevel> getLevelByAmount(ECurrency currency, int64_t amount);
    static std::shared_ptr<DbCurrencyLevel> getLevelByLevelId(ECurrency currency, int32_t levelId);
};
