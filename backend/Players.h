#pragma once

#include "backend/Records.h"

#include <memory>

namespace backend {

class Content;

// All players that the backend knows: those who registered here, the simulated players from the content
// ("players.json"), and the bots of the online tables. An object is created for each call to the backend, and also
// finds records that are saved during this call.
//
// Each phone has an account of its own. Accounts with the same owner are one person, whom friends see once. The owner
// is the social account that was last signed in on the phone. If the player chooses a new name after a logout, the
// account has no owner any more, since somebody else probably has the phone now.
class Players {
public:
    Players(const Records& kept, const Content& published);
    ~Players();

    bool isKnown(int64_t player) const;
    // Returns false for unknown players, and for those whose name was deleted with the account on another phone. Others
    // don't see them until their game starts again and sends the name.
    bool hasName(int64_t player) const;
    // Returns the social account of the owner, as JSON, or an empty string if there is none. Also finds the former
    // owner of a deleted account.
    std::string ownerOf(int64_t player) const;
    // Returns all accounts of the same person, starting with the one on whose phone they played last. For a deleted
    // account, these are the person's others. If there are none, returns the given id.
    std::vector<int64_t> accountsOf(int64_t player) const;
    // Returns the simulated players, in the order of the content.
    std::vector<int64_t> madeUp() const;
    // Returns how many tournaments a simulated player plays per day, or 0 for everybody else.
    int64_t tournamentsPerDay(int64_t player) const;

    // Return a player's saved records. A simulated player also has the records in the content, except those that a
    // saved one with the same key replaces.
    std::vector<Records::Record> all(int64_t player, const std::string& kind) const;
    std::string get(int64_t player, const std::string& kind, const std::string& key,
                    const std::string& fallback = "") const;
    // Returns the player's ids, name and picture as a JSON object.
    std::string user(int64_t player) const;

private:
    struct Company;
    // Loads the simulated players when they're first needed.
    const Company& company() const;

    const Records& records;
    const Content& content;
    mutable std::unique_ptr<Company> read;
};

} // namespace backend
