#pragma once

#include "app_core/wallet/ECurrency.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

// One step on the ladder of a currency, from the static database. Look-ups find nothing when that is missing.
struct DbCurrencyLevel {
    using Level = std::shared_ptr<DbCurrencyLevel>;

    // Reads the whole table once. The loading scene does it, so that later look-ups cost no query.
    static void cacheAllLevels();
    static std::vector<Level> getAllLevelsForCurrency(ECurrency currency);
    static Level getLevelByLevelId(ECurrency currency, int levelId);
    // From the cache, else by a query.
    static Level getLevelByAmount(ECurrency currency, int64_t amount);
    static Level getLevelByAmountFromCache(ECurrency currency, int64_t amount);

    ECurrency currencyId = ECurrency::COIN;
    int32_t levelId = 0;
    // Both inclusive; a maximum of -1 has no upper end.
    int64_t min = 0;
    int64_t max = -1;
    std::string name;
    // What reaching the level brings, and what its season brings.
    int64_t rewardAmount1 = 0;
    int64_t rewardAmount2 = 0;
    std::string extraText;
    // The checkpoint; negative where the level has none.
    int64_t safeAmount = -1;
};
