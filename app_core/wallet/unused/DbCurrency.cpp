/*
 * Looks up one currency by its number in the packaged database and returns a new object for each
 * matching row, or an empty list if there is none.
 */
#include "app_core/wallet/unused/DbCurrency.h"

#include "app_core/wallet/DBConnectionManager.h"

#include <SQLiteCpp/Column.h>
#include <SQLiteCpp/Statement.h>

std::vector<std::shared_ptr<DbCurrency>> DbCurrency::getAllSorted(ECurrency currency) {
    std::vector<std::shared_ptr<DbCurrency>> rows;
    DBConnectionManager::getInstance().query(
        "SELECT * FROM currency WHERE currency_id = ?", {static_cast<int64_t>(currency)}, [&](SQLite::Statement& row) {
            // Columns are read by position, so the table must keep the number first and the name
            // second.
            rows.push_back(std::make_shared<DbCurrency>(
                DbCurrency{static_cast<ECurrency>(row.getColumn(0).getInt()), row.getColumn(1).getString()}));
        });
    return rows;
}
