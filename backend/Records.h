#pragma once

#include <cstdint>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

namespace SQLite {
class Database;
}

namespace backend {

// The players and what is kept of them: one JSON text for each player, kind and key. Any thread.
class Records {
public:
    struct Record {
        int64_t id;
        std::string key;
        std::string json;
    };

    // A damaged file is moved aside, to "….damaged", and a new one begins. Without a file, or with one that somebody
    // else has locked, everything is gone at the end.
    explicit Records(const std::string& file);
    ~Records();

    // The player who registered with this device; 0 for none.
    int64_t playerWithDevice(const std::string& device) const;
    // Empty for an unknown player.
    std::string deviceOf(int64_t player) const;
    int64_t addPlayer(const std::string& device);
    void addPlayer(int64_t player, const std::string& device);

    void keep(int64_t player, const std::string& kind, const std::string& key, const std::string& json);
    std::string get(int64_t player, const std::string& kind, const std::string& key,
                    const std::string& fallback = "") const;
    // The players of whom exactly this is kept.
    std::vector<int64_t> playersWith(const std::string& kind, const std::string& key, const std::string& json) const;
    // The players of whom anything of this kind is kept.
    std::vector<int64_t> playersWith(const std::string& kind) const;
    // The player and all that was kept of him.
    void forget(int64_t player);
    // All of one kind.
    void forget(int64_t player, const std::string& kind);
    // In the order in which they were first kept.
    std::vector<Record> all(int64_t player, const std::string& kind) const;

private:
    mutable std::mutex mutex;
    std::unique_ptr<SQLite::Database> database;
};

} // namespace backend
