#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace backend {

struct Call;

// Who is whose friend, who has asked whom, and who liked whose play. Made for one call.
//
// Players who were made up, and the bots of the online tables, live by rules that are reckoned when somebody asks: they
// accept within a minute, ask the player themselves now and then, and sit at a table for a quarter of an hour. So they
// go on while the game is closed.
class Friendships {
public:
    explicit Friendships(const Call& current) : call(current) {}

    std::vector<int64_t> friendsOf(int64_t player) const;
    bool areFriends(int64_t a, int64_t b) const;
    void befriend(int64_t a, int64_t b) const;
    void unfriend(int64_t a, int64_t b) const;

    // Whose requests are open, after those who were due have asked.
    std::vector<int64_t> requestsTo(int64_t player) const;
    // False for somebody whom nobody knows, and for the player himself.
    bool ask(int64_t from, int64_t to) const;
    // Without an open request nothing changes.
    void answer(int64_t player, int64_t from, bool accept) const;

    void like(int64_t from, int64_t to) const;
    // How many friends and likes a player has, as a JSON object.
    std::string statsOf(int64_t player) const;

    // Chips that somebody made up plays for right now; 0 when he is at no table. Of those asked about one always plays,
    // for little.
    std::vector<int64_t> stakesOf(const std::vector<int64_t>& players) const;

private:
    int64_t numberOf(int64_t player, const char* kind, const std::string& key) const;
    void keepNumber(int64_t player, const char* kind, const std::string& key, int64_t number) const;
    bool isMadeUp(int64_t player) const;
    std::vector<int64_t> openRequests(int64_t player) const;
    void letOthersAsk(int64_t player) const;
    int64_t whoAsksNext(int64_t player) const;

    const Call& call;
};

} // namespace backend
