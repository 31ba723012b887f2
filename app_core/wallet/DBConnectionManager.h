#pragma once

#include "app_core/wallet/EDatabaseType.h"

#include <cstdint>
#include <functional>
#include <initializer_list>
#include <map>
#include <memory>

namespace SQLite {
class Database;
class Statement;
} // namespace SQLite

// Holds the open databases. SQLite needs a real file, so the packaged one is copied to the writable directory at each
// launch. Main thread only.
class DBConnectionManager {
public:
    // Opens the static database on first use.
    static DBConnectionManager& getInstance();
    ~DBConnectionManager();

    // Null when there is no such database, or it could not be opened.
    SQLite::Database* getConnection(EDatabaseType type) const;

    // Asks the static database and calls back for each row. The values take the places of the question marks.
    void query(const char* sql, std::initializer_list<int64_t> values,
               const std::function<void(SQLite::Statement&)>& onRow) const;

private:
    DBConnectionManager();

    std::map<EDatabaseType, std::unique_ptr<SQLite::Database>> databases;
};
