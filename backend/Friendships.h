#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace backend {

struct Call;

// Friendships, friend requests and likes. An object is created for each call to the backend.
//
// Simulated players and the bots of the online tables take part too: they accept requests within a minute, send some
// themselves, and sit at a table for a quarter of an hour. All this is calculated from the current time when it's
// needed, so it also happens while the game is closed.
class Friendships {
public:
    explicit Friendships(const Call& current) : call(current) {}

    // Returns the friends from all phones of the player. Lists each once, even if they have several accounts.
    std::vector<int64_t> friendsOf(int64_t player) const;
    bool areFriends(int64_t a, int64_t b) const;
    void befriend(int64_t a, int64_t b) const;
    // Ends the friendship on all phones of the two players.
    void unfriend(int64_t a, int64_t b) const;
    // Removes a deleted account from its friends' lists, and withdraws its friend requests. Otherwise, both would
    // return if an old phone that still uses the account logged in.
    void leaveAll(int64_t player) const;

    // Returns the players whose requests to this player are open, on all phones of the player. Lists each once, even if
    // they have several accounts. Adds the pending requests of simulated players first.
    std::vector<int64_t> requestsTo(int64_t player) const;
    // Sends a friend request. Returns false if the other player is unknown, or the same player.
    bool ask(int64_t from, int64_t to) const;
    // Accepts or declines a friend request, on all phones of the two players. Returns false if there is none.
    bool answer(int64_t player, int64_t from, bool accept) const;

    void like(int64_t from, int64_t to) const;
    // Copies the friends, open friend requests and likes of another account of the same player. If somebody liked both
    // accounts, only the higher number counts.
    void takeOver(int64_t oldAccount, int64_t player) const;
    // Returns the player's number of friends and likes as a JSON object.
    std::string statsOf(int64_t player) const;

    // Returns the chips for which each of the players is playing now. 0 for real players and for simulated ones who
    // aren't at a table. At least one of the simulated players is always at a table, with low stakes.
    std::vector<int64_t> stakesOf(const std::vector<int64_t>& players) const;

private:
    int64_t numberOf(int64_t player, const char* kind, const std::string& key) const;
    void keepNumber(int64_t player, const char* kind, const std::string& key, int64_t number) const;
    bool isMadeUp(int64_t player) const;
    std::vector<int64_t> openRequests(int64_t player) const;
    // Returns the players who haven't answered this account's friend request yet.
    std::vector<int64_t> askedBy(int64_t player) const;
    // Returns when the next simulated player asks, on any phone of the player, or 0 if that isn't known yet.
    int64_t nextRequestTo(int64_t player) const;
    void letOthersAsk(int64_t player) const;
    int64_t whoAsksNext(int64_t player) const;

    const Call& call;
};

} // namespace backend
