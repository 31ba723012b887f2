/*
 * Turns rows of the currency_level table into shared level objects and keeps them in one list.
 * Searches by currency or level ID fill that list first. The search by amount takes the list as it
 * is and falls back to a query. Callers get pointers to the cached objects themselves, so a change
 * to one shows up for everybody who holds it.
 */
#include "app_core/wallet/DbCurrencyLevel.h"

#include "app_core/wallet/DBConnectionManager.h"

#include <SQLiteCpp/Column.h>
#include <SQLiteCpp/Statement.h>

namespace {

std::vector<DbCurrencyLevel::Level>& cache() {
    static std::vector<DbCurrencyLevel::Level> levels;
    return levels;
}

// Reads a level from a row of the table. The order of the columns matters, since they are read by position.
DbCurrencyLevel::Level readLevel(SQLite::Statement& row) {
    auto level = std::make_shared<DbCurrencyLevel>();
    level->currencyId = static_cast<ECurrency>(row.getColumn(0).getInt());
    level->levelId = row.getColumn(1).getInt();
    level->min = row.getColumn(2).getInt64();
    level->max = row.getColumn(3).getInt64();
    level->name = row.getColumn(4).getString();
    level->rewardAmount1 = row.getColumn(5).getInt64();
    level->rewardAmount2 = row.getColumn(6).getInt64();
    level->extraText = row.getColumn(7).getString();
    level->safeAmount = row.getColumn(8).getInt64();
    return level;
}

} // namespace

void DbCurrencyLevel::cacheAllLevels() {
    // An empty list counts as not loaded, so a query that gave no rows is repeated on the next
    // call.
    if (cache().empty())
        DBConnectionManager::getInstance().query("SELECT * FROM currency_level", {},
                                                 [](SQLite::Statement& row) { cache().push_back(readLevel(row)); });
}

std::vector<DbCurrencyLevel::Level> DbCurrencyLevel::getAllLevelsForCurrency(ECurrency currency) {
    cacheAllLevels();
    std::vector<Level> levels;
    // Keeps the order in which the database returned the rows, as nothing here sorts them.
    std::ranges::copy_if(cache(), std::back_inserter(levels),
                         [&](const Level& level) { return level->currencyId == currency; });
    return levels;
}

DbCurrencyLevel::Level DbCurrencyLevel::getLevelByLevelId(ECurrency currency, int levelId) {
    cacheAllLevels();
    const auto found = std::ranges::find_if(
        cache(), [&](const Level& level) { return level->currencyId == currency && level->levelId == levelId; });
    return found == cache().end() ? nullptr : *found;
}

DbCurrencyLevel::Level DbCurrencyLevel::getLevelByAmount(ECurrency currency, int64_t amount) {
    Level level = getLevelByAmountFromCache(currency, amount);
    // The level found by the query isn't added to the cache. A single entry there would make
    // cacheAllLevels() take the table as loaded and skip the rest.
    if (!level)
        DBConnectionManager::getInstance().query(
            "SELECT * FROM currency_level WHERE currency_id = ? AND min <= ? AND (max >= ? OR max = -1) LIMIT 1",
            {static_cast<int64_t>(currency), amount, amount}, [&](SQLite::Statement& row) { level = readLevel(row); });
    return level;
}

DbCurrencyLevel::Level DbCurrencyLevel::getLevelByAmountFromCache(ECurrency currency, int64_t amount) {
    // Both ends belong to the level: with ranges of 100 to 199 and 200 to -1, an amount of 199
    // finds the first and 250 the second.
    const auto found = std::ranges::find_if(cache(), [&](const Level& level) {
        return level->currencyId == currency && level->min <= amount && (level->max >= amount || level->max == -1);
    });
    return found == cache().end() ? nullptr : *found;
}
