/*
 * Stores players and their records through one SQLite connection, which the methods share and use
 * while they hold the mutex. The constructor opens the file, applies the schema and checks the
 * contents; damage moves the file aside for a new one, and failures that remain lead to an
 * in-memory database. The other methods prepare a statement, bind its values and run it. A write
 * outside inOneWrite() commits by itself, while those in its task share one transaction.
 */
#include "backend/Records.h"

#include "engine/core/Core.h"
#include "engine/core/Log.h"

#include <SQLiteCpp/SQLiteCpp.h>
#include <sqlite3.h>

namespace backend {

namespace {

// Each change is on the disk before the game gets a response, since it then doesn't report the change again.
constexpr const char* schema = R"(
    PRAGMA journal_mode = WAL;
    PRAGMA synchronous = FULL;
    CREATE TABLE IF NOT EXISTS players (id INTEGER PRIMARY KEY AUTOINCREMENT, device TEXT NOT NULL);
    CREATE INDEX IF NOT EXISTS players_by_device ON players (device);
    CREATE TABLE IF NOT EXISTS records (id INTEGER PRIMARY KEY, player INTEGER NOT NULL, kind TEXT NOT NULL,
                                        key TEXT NOT NULL, json TEXT NOT NULL, UNIQUE (player, kind, key));
    CREATE INDEX IF NOT EXISTS records_by_text ON records (kind, key, substr(json, 1, 40));
    DROP INDEX IF EXISTS records_by_key;
    -- Find out who owns the phones in a database of an earlier version. Some versions saved the last social account of
    -- a phone that isn't signed in, and its former name if somebody else had it.
    INSERT OR IGNORE INTO records (player, kind, key, json)
        SELECT player, 'social', 'owner', json FROM records
        WHERE kind = 'profile' AND key = 'facebookId' AND json <> '""';
    INSERT OR IGNORE INTO records (player, kind, key, json)
        SELECT player, 'social', 'owner', json FROM records
        WHERE kind = 'social' AND key = 'lastFacebookId' AND player NOT IN
            (SELECT player FROM records WHERE kind = 'social' AND key = 'formerName' AND json <> '');
)";

std::unique_ptr<SQLite::Database> open(const std::string& file) {
    auto database = std::make_unique<SQLite::Database>(file, SQLite::OPEN_READWRITE | SQLite::OPEN_CREATE);
    // This runs at each start: existing tables and indexes stay, and INSERT OR IGNORE leaves an
    // owner that is already saved as it is.
    database->exec(schema);
    // Check the whole file now. Otherwise a damaged part is found only when one of its players is read.
    if (database->execAndGet("PRAGMA quick_check(1)").getString() != "ok")
        throw SQLite::Exception("PRAGMA quick_check found damage", SQLITE_CORRUPT);
    return database;
}

// Other errors, such as a locked file or a missing permission, say nothing about the contents, so
// they must not cause the file to be replaced.
bool isDamage(const SQLite::Exception& problem) {
    return problem.getErrorCode() == SQLITE_NOTADB || problem.getErrorCode() == SQLITE_CORRUPT;
}

// Renames a damaged database, and its journal, which would otherwise be applied to the new file.
void moveAside(const std::string& file) {
    // The suffix stays at the end, as in a.db.damaged-wal, because SQLite derives a journal's name
    // from that of its database. A part that doesn't exist just isn't renamed.
    for (const char* part : {"", "-wal", "-shm"})
        std::rename((file + part).c_str(), (file + ".damaged" + part).c_str());
}

std::unique_ptr<SQLite::Database> openOrReplace(const std::string& file) {
    try {
        return open(file);
    } catch (const SQLite::Exception& problem) {
        if (!isDamage(problem))
            throw;
        engine::log("backend: %s is damaged and is renamed to *.damaged: %s", file.c_str(), problem.what());
    }
    // The connection of the failed open() is closed by now, since the exception destroyed it. If
    // the second attempt throws too, the constructor falls back to memory.
    moveAside(file);
    return open(file);
}

template <typename... Values>
SQLite::Statement prepare(const SQLite::Database& database, const char* sql, const Values&... values) {
    SQLite::Statement statement(database, sql);
    int index = 0;
    (statement.bind(++index, values), ...);
    return statement;
}

std::vector<int64_t> playersFrom(SQLite::Statement found) {
    std::vector<int64_t> players;
    while (found.executeStep())
        players.push_back(found.getColumn(0).getInt64());
    return players;
}

} // namespace

Records::Records(const std::string& file) {
    try {
        database = file.empty() ? open(":memory:") : openOrReplace(file);
    } catch (const std::exception& problem) {
        engine::warn("backend: cannot use %s, so nothing will be saved: %s", file.c_str(), problem.what());
        database = open(":memory:");
    }
}

Records::~Records() = default;

void Records::inOneWrite(const std::function<void()>& task) {
    std::lock_guard lock(mutex);
    // A nested call joins the outer transaction, since SQLite can't begin a second one inside it.
    // If the outer task catches an exception of the inner one, the inner changes made so far are
    // still committed.
    if (isInOneWrite)
        return task();
    // Rolls back in its destructor unless commit() has succeeded.
    SQLite::Transaction whole(*database);
    isInOneWrite = true;
    try {
        task();
    } catch (...) {
        // If this stayed true, later calls would run their tasks without a transaction.
        isInOneWrite = false;
        throw;
    }
    isInOneWrite = false;
    whole.commit();
}

int64_t Records::playerWithDevice(const std::string& device) const {
    std::lock_guard lock(mutex);
    auto found = prepare(*database, "SELECT id FROM players WHERE device = ?", device);
    return found.executeStep() ? found.getColumn(0).getInt64() : 0;
}

std::string Records::deviceOf(int64_t player) const {
    std::lock_guard lock(mutex);
    auto found = prepare(*database, "SELECT device FROM players WHERE id = ?", player);
    return found.executeStep() ? found.getColumn(0).getString() : "";
}

int64_t Records::addPlayer(const std::string& device) {
    std::lock_guard lock(mutex);
    prepare(*database, "INSERT INTO players (device) VALUES (?)", device).exec();
    // The connection remembers only its latest insert, so the lock must still be held here, or
    // another thread's player could be returned.
    return database->getLastInsertRowid();
}

void Records::addPlayer(int64_t player, const std::string& device) {
    std::lock_guard lock(mutex);
    prepare(*database, "INSERT INTO players (id, device) VALUES (?, ?)", player, device).exec();
}

void Records::keep(int64_t player, const std::string& kind, const std::string& key, const std::string& json) {
    std::lock_guard lock(mutex);
    // An update keeps the row's id, and with it the record's place in all(). INSERT OR REPLACE
    // would give it a new id and move it to the end.
    prepare(*database,
            "INSERT INTO records (player, kind, key, json) VALUES (?, ?, ?, ?) "
            "ON CONFLICT (player, kind, key) DO UPDATE SET json = excluded.json",
            player, kind, key, json)
        .exec();
}

std::string Records::get(int64_t player, const std::string& kind, const std::string& key,
                         const std::string& fallback) const {
    std::lock_guard lock(mutex);
    auto found =
        prepare(*database, "SELECT json FROM records WHERE player = ? AND kind = ? AND key = ?", player, kind, key);
    // A saved empty text is returned as it is; the fallback is only for a missing row.
    return found.executeStep() ? found.getColumn(0).getString() : fallback;
}

std::vector<int64_t> Records::playersWith(const std::string& kind, const std::string& key,
                                          const std::string& json) const {
    // Two texts that differ only after their 40th character have the same index entry, so the
    // comparison of the whole text is still needed to tell them apart.
    std::lock_guard lock(mutex);
    // The index has only the beginnings of the texts, since some are long. The plus keeps SQLite from replacing the
    // text in the last condition, which would no longer use the index then.
    return playersFrom(prepare(*database,
                               "SELECT player FROM records WHERE kind = ?1 AND key = ?2 AND +json = ?3 AND "
                               "substr(json, 1, 40) = substr(?3, 1, 40) ORDER BY player",
                               kind, key, json));
}

std::vector<int64_t> Records::playersWith(const std::string& kind, const std::string& key) const {
    std::lock_guard lock(mutex);
    return playersFrom(
        prepare(*database, "SELECT player FROM records WHERE kind = ? AND key = ? ORDER BY player", kind, key));
}

std::vector<int64_t> Records::playersWith(const std::string& kind) const {
    std::lock_guard lock(mutex);
    // A player can have many keys of one kind, so DISTINCT is needed here. With a given key, the
    // UNIQUE constraint already allows only one row per player.
    return playersFrom(prepare(*database, "SELECT DISTINCT player FROM records WHERE kind = ? ORDER BY player", kind));
}

void Records::forget(int64_t player) {
    inOneWrite([&] {
        prepare(*database, "DELETE FROM records WHERE player = ?", player).exec();
        prepare(*database, "DELETE FROM players WHERE id = ?", player).exec();
    });
}

void Records::forgetAllBut(int64_t player, const std::set<std::string>& kinds) {
    // Held from the query to the last deletion, so no other thread can add a kind in between.
    // inOneWrite() locks again, which the recursive mutex allows.
    std::lock_guard lock(mutex);
    std::vector<std::string> others;
    auto found = prepare(*database, "SELECT DISTINCT kind FROM records WHERE player = ?", player);
    while (found.executeStep())
        if (const std::string kind = found.getColumn(0).getString(); !kinds.contains(kind))
            others.push_back(kind);
    inOneWrite([&] {
        for (const std::string& kind : others)
            prepare(*database, "DELETE FROM records WHERE player = ? AND kind = ?", player, kind).exec();
    });
}

void Records::forget(int64_t player, const std::string& kind) {
    std::lock_guard lock(mutex);
    prepare(*database, "DELETE FROM records WHERE player = ? AND kind = ?", player, kind).exec();
}

std::vector<Records::Record> Records::all(int64_t player, const std::string& kind) const {
    std::lock_guard lock(mutex);
    auto found =
        prepare(*database, "SELECT id, key, json FROM records WHERE player = ? AND kind = ? ORDER BY id", player, kind);
    std::vector<Record> records;
    while (found.executeStep())
        records.push_back(
            {found.getColumn(0).getInt64(), found.getColumn(1).getString(), found.getColumn(2).getString()});
    return records;
}

} // namespace backend
