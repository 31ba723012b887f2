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

// Keeps the databases open. SQLite needs a real file, so each launch copies the packaged database to the writable
// folder if it has changed. Main thread only.
class DBConnectionManager {
public:
    // Opens the packaged database on first use.
    static DBConnectionManager& getInstance();
    ~DBConnectionManager();

    // Returns null if there is no such database or it couldn't be opened.
    SQLite::Database* getConnection(EDatabaseType type) const;

    // Runs a query on the packaged database and calls onRow for each row. The values replace the question marks.
    void query(const char* sql, std::initializer_list<int64_t> values,
               const std::function<void(SQLite::Statement&)>& onRow) const;

private:
    DBConnectionManager();

    std::map<EDatabaseType, std::unique_ptr<SQLite::Database>> databases;
};
