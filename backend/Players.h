#pragma once

#include "backend/Records.h"

#include <memory>

namespace backend {

class Content;

// Everybody of whom the backend can tell something: who registered here, the players who were made up and whose records
// stand in the content ("players.json"), and the bots of the online tables. Made for one call; what is kept of a player
// while it lasts is seen.
class Players {
public:
    Players(const Records& kept, const Content& published);
    ~Players();

    bool isKnown(int64_t player) const;
    // In the order of the content.
    std::vector<int64_t> madeUp() const;
    // How many a made-up player plays in a day; 0 for everybody else.
    int64_t tournamentsPerDay(int64_t player) const;

    // What was kept of a made-up player goes before what the content has of him, key by key.
    std::vector<Records::Record> all(int64_t player, const std::string& kind) const;
    std::string get(int64_t player, const std::string& kind, const std::string& key,
                    const std::string& fallback = "") const;
    // Who he is, as a JSON object: ids, name and picture.
    std::string user(int64_t player) const;

private:
    struct Company;
    // Read when it is first needed.
    const Company& company() const;

    const Records& records;
    const Content& content;
    mutable std::unique_ptr<Company> read;
};

} // namespace backend
