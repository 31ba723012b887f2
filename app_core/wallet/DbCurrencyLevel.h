#pragma once

#include "app_core/wallet/ECurrency.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

// A level that players reach with a certain balance of a currency, such as XP. Read from the database that is packaged
// with the app. If the database is missing, look-ups find nothing.
struct DbCurrencyLevel {
    using Level = std::shared_ptr<DbCurrencyLevel>;

    // Reads the whole table once. Called while the game loads, so that later look-ups need no query.
    static void cacheAllLevels();
    static std::vector<Level> getAllLevelsForCurrency(ECurrency currency);
    static Level getLevelByLevelId(ECurrency currency, int levelId);
    // Return the level that contains this amount, or null. getLevelByAmount() searches the cache and then the database,
    // getLevelByAmountFromCache() only the cache.
    static Level getLevelByAmount(ECurrency currency, int64_t amount);
    static Level getLevelByAmountFromCache(ECurrency currency, int64_t amount);

    ECurrency currencyId = ECurrency::COIN;
    int32_t levelId = 0;
    // The range of balances in this level, both ends included. A maximum of -1 means no upper limit.
    int64_t min = 0;
    int64_t max = -1;
    std::string name;
    // The reward for reaching the level.
    int64_t rewardAmount1 = 0;
    // The chips that players in this level get when a season of the fame leagues ends.
    int64_t rewardAmount2 = 0;
    std::string extraText;
    // The level's checkpoint: if the balance is lower when a season of the fame leagues ends, the player loses levels.
    // Negative if the level has no checkpoint.
    int64_t safeAmount = -1;
};
