#pragma once

#include <cstdint>
#include <string>

namespace backend {

struct Call;

// The battle pass starts over with each season, but the game resets a player's points and levels only when they return.
// Until then, the server has those of an earlier season, which this class recognises. An object is created for each
// call to the backend.
class PassSeason {
public:
    explicit PassSeason(const Call& current) : call(current) {}

    // Saves that this balance or collectable was reported in the running season. `item` is its key in the records.
    // Everything that isn't part of the battle pass is ignored.
    void note(int64_t player, const std::string& item) const;
    // Returns false for points and levels of an earlier season, and true for everything else. Points of an unknown
    // season don't count, but levels do, because players have paid for them.
    bool counts(int64_t player, const std::string& item) const;

private:
    // Returns the start of the running season, or an empty string if there is none.
    std::string running() const;

    const Call& call;
};

} // namespace backend
