#include "app_core/wallet/DBConnectionManager.h"

#include "engine/core/Core.h"
#include "engine/files/Files.h"

#include <SQLiteCpp/Database.h>
#include <SQLiteCpp/Statement.h>

namespace {

// Returns the path of a packaged database. Skips the writable folder: it may be a search path too, and contains the
// copy of the last launch.
std::string findPackaged(const std::string& name) {
    for (const std::string& directory : engine::files::searchPaths())
        if (directory != engine::files::writablePath() && engine::files::exists(directory + name))
            return directory + name;
    return "";
}

// Copies the packaged database to the writable folder, unless the copy of the last launch is equal. Returns the path of
// the copy. If there is no room for it, returns that of the packaged database.
std::string copyOf(const std::string& packaged, const std::string& name) {
    const std::string copy = engine::files::writablePath() + name;
    const std::string content = engine::files::readText(packaged);
    const bool isCopied = engine::files::readText(copy) == content || engine::files::writeText(copy, content);
    return isCopied ? copy : packaged;
}

std::unique_ptr<SQLite::Database> openCopy(const std::string& name) {
    const std::string packaged = findPackaged(name);
    if (packaged.empty()) {
        engine::log("DBConnectionManager: %s is missing", name.c_str());
        return nullptr;
    }
    try {
        return std::make_unique<SQLite::Database>(copyOf(packaged, name), SQLite::OPEN_READONLY);
    } catch (const std::exception& error) {
        engine::log("DBConnectionManager: %s cannot be opened: %s", name.c_str(), error.what());
        return nullptr;
    }
}

} // namespace

DBConnectionManager::DBConnectionManager() {
    databases[EDatabaseType::STATIC] = openCopy(EDatabaseType_toString(EDatabaseType::STATIC) + ".db");
}

DBConnectionManager::~DBConnectionManager() = default;

DBConnectionManager& DBConnectionManager::getInstance() {
    static DBConnectionManager instance;
    return instance;
}

SQLite::Database* DBConnectionManager::getConnection(EDatabaseType type) const {
    const auto found = databases.find(type);
    return found == databases.end() ? nullptr : found->second.get();
}

void DBConnectionManager::query(const char* sql, std::initializer_list<int64_t> values,
                                const std::function<void(SQLite::Statement&)>& onRow) const {
    const SQLite::Database* database = getConnection(EDatabaseType::STATIC);
    if (!database)
        return;
    try {
        SQLite::Statement statement(*database, sql);
        int place = 0;
        for (const int64_t value : values)
            statement.bind(++place, value);
        while (statement.executeStep())
            onRow(statement);
    } catch (const std::exception& error) {
        engine::log("DBConnectionManager: a query of the static database failed: %s", error.what());
    }
}
