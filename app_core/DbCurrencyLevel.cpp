/*
 * Answers both level lookups with null, so callers must cope without a level.
 */
#include "app_core/DbCurrencyLevel.h"

// Missing: the database.

std::shared_ptr<DbCurrencyLevel> DbCurrencyLevel::getLevelByAmount(ECurrency, int64_t) {
    return nullptr;
}

std::shared_ptr<DbCurrencyLevel> DbCurrencyLevel::getLevelByLevelId(ECurrency, int32_t) {
    return nullptr;
}
