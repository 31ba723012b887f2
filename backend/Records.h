#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <mutex>
#include <set>
#include <string>
#include <vector>

namespace SQLite {
class Database;
}

namespace backend {

// The players and their records: one JSON text for each player, kind and key. Thread-safe.
class Records {
public:
    struct Record {
        int64_t id;
        std::string key;
        std::string json;
    };

    // A damaged file is renamed to "….damaged" and replaced by a new one. If `file` is empty or can't be used, the
    // records are only in memory and are lost when this object is destroyed.
    explicit Records(const std::string& file);
    ~Records();

    // Saves all changes that the task makes, or none if it throws or the program is killed. Other threads have to wait,
    // so a task that reads records and then changes them needs no other lock.
    void inOneWrite(const std::function<void()>& task);

    // Returns the player who registered with this device, or 0.
    int64_t playerWithDevice(const std::string& device) const;
    // Returns an empty string for an unknown player.
    std::string deviceOf(int64_t player) const;
    int64_t addPlayer(const std::string& device);
    void addPlayer(int64_t player, const std::string& device);

    void keep(int64_t player, const std::string& kind, const std::string& key, const std::string& json);
    std::string get(int64_t player, const std::string& kind, const std::string& key,
                    const std::string& fallback = "") const;
    // Returns the players who have exactly this record.
    std::vector<int64_t> playersWith(const std::string& kind, const std::string& key, const std::string& json) const;
    // Returns the players who have a record of this kind and key.
    std::vector<int64_t> playersWith(const std::string& kind, const std::string& key) const;
    // Returns the players who have any record of this kind.
    std::vector<int64_t> playersWith(const std::string& kind) const;
    // Deletes the player and all their records.
    void forget(int64_t player);
    // Deletes the player's records of all kinds but these. They can still log in.
    void forgetAllBut(int64_t player, const std::set<std::string>& kinds);
    // Deletes the player's records of one kind.
    void forget(int64_t player, const std::string& kind);
    // Returns the records in the order in which they were first saved.
    std::vector<Record> all(int64_t player, const std::string& kind) const;

private:
    mutable std::recursive_mutex mutex;
    std::unique_ptr<SQLite::Database> database;
    bool isInOneWrite = false;
};

} // namespace backend
