#include "backend/Friendships.h"

#include "app_core/text/Utils.h"
#include "backend/Endpoint.h"
#include "backend/Players.h"
#include "backend/Records.h"

#include <fmt/format.h>

namespace backend {

namespace {

// The kinds of records that are saved for a player. The kind `friends` has one per friend: the time when the friendship
// starts, or 0 once it has ended.
constexpr const char* friends = "friends";
// A record per sender of a friend request: the time of the request, or 0 once it's answered.
constexpr const char* requests = "friendRequests";
// A record per sender of likes: how many they have sent.
constexpr const char* likes = "gameLikes";
// Other numbers about a player. For simulated players, the content has their numbers of friends and likes. For real
// players, the times of the registration and of the next friend request from a simulated player are saved.
constexpr const char* social = "social";
constexpr const char* registered = "registered";
constexpr const char* nextRequest = "nextRequest";

// In seconds. Simulated players accept a friend request after a time between shortestThought and longestThought.
constexpr int64_t shortestThought = 10;
constexpr int64_t longestThought = 60;
constexpr int64_t firstRequestAfter = 60;
constexpr int64_t day = 24 * 60 * 60;
constexpr int64_t timeAtTable = 15 * 60;

constexpr size_t mostOpenRequests = 3;
// One in this many simulated players is at a table.
constexpr uint64_t playing = 3;
// Simulated players play for a part of their chips, 1 / partOfChips, but at least for the lowest stakes.
constexpr int64_t lowStakes = 3000;
constexpr int64_t partOfChips = 10;

// Returns a pseudo-random number, which is always the same for the same arguments.
uint64_t mixed(int64_t a, int64_t b) {
    uint64_t x = static_cast<uint64_t>(a) * 0x9E3779B97F4A7C15u + static_cast<uint64_t>(b);
    for (int i = 0; i < 2; ++i)
        x = (x ^ (x >> 31)) * 0xBF58476D1CE4E5B9u;
    return x ^ (x >> 29);
}

bool contains(const std::vector<int64_t>& players, int64_t player) {
    return std::ranges::find(players, player) != players.end();
}

} // namespace

int64_t Friendships::numberOf(int64_t player, const char* kind, const std::string& key) const {
    return Utils::stringToInt64(call.records.get(player, kind, key, "0"));
}

void Friendships::keepNumber(int64_t player, const char* kind, const std::string& key, int64_t number) const {
    call.records.keep(player, kind, key, std::to_string(number));
}

bool Friendships::isMadeUp(int64_t player) const {
    return call.records.deviceOf(player).empty() && call.players.isKnown(player);
}

// Friends

std::vector<int64_t> Friendships::friendsOf(int64_t player) const {
    const std::vector<int64_t> own = call.players.accountsOf(player);
    std::vector<Records::Record> known;
    for (const int64_t account : own)
        std::ranges::move(call.records.all(account, friends), std::back_inserter(known));
    std::vector<int64_t> found;
    for (const Records::Record& record : known) {
        const int64_t since = Utils::stringToInt64(record.json);
        if (since <= 0 || since > call.now())
            continue;
        // If a friend has several accounts, list only the one that they use.
        const int64_t other = call.players.accountsOf(Utils::stringToInt64(record.key)).front();
        if (call.players.hasName(other) && !contains(own, other) && !contains(found, other))
            found.push_back(other);
    }
    return found;
}

bool Friendships::areFriends(int64_t a, int64_t b) const {
    const int64_t since = numberOf(a, friends, std::to_string(b));
    return since > 0 && since <= call.now();
}

void Friendships::befriend(int64_t a, int64_t b) const {
    if (a == b || areFriends(a, b))
        return;
    keepNumber(a, friends, std::to_string(b), call.now());
    keepNumber(b, friends, std::to_string(a), call.now());
}

void Friendships::unfriend(int64_t a, int64_t b) const {
    for (const int64_t one : call.players.accountsOf(a)) {
        for (const int64_t other : call.players.accountsOf(b)) {
            if (numberOf(one, friends, std::to_string(other)) == 0)
                continue;
            keepNumber(one, friends, std::to_string(other), 0);
            keepNumber(other, friends, std::to_string(one), 0);
        }
    }
}

void Friendships::leaveAll(int64_t player) const {
    for (const Records::Record& record : call.records.all(player, friends))
        keepNumber(Utils::stringToInt64(record.key), friends, std::to_string(player), 0);
    for (const int64_t other : askedBy(player))
        keepNumber(other, requests, std::to_string(player), 0);
}

// Friend requests

bool Friendships::ask(int64_t from, int64_t to) const {
    if (from == to || !call.players.isKnown(to))
        return false;
    const std::vector<int64_t> others = call.players.accountsOf(to);
    if (contains(friendsOf(from), others.front()))
        return true;
    if (isMadeUp(to)) {
        // Simulated players always accept. The friendship starts a little later, as if they had to think about it.
        if (numberOf(from, friends, std::to_string(to)) == 0) {
            const auto thought =
                static_cast<int64_t>(mixed(from, to) % static_cast<uint64_t>(longestThought - shortestThought + 1));
            const int64_t since = call.now() + shortestThought + thought;
            keepNumber(from, friends, std::to_string(to), since);
            keepNumber(to, friends, std::to_string(from), since);
        }
        keepNumber(from, requests, std::to_string(to), 0);
    } else if (contains(others, from) || !answer(from, to, true)) {
        keepNumber(to, requests, std::to_string(from), call.now());
    }
    return true;
}

bool Friendships::answer(int64_t player, int64_t from, bool accept) const {
    const std::vector<int64_t> others = call.players.accountsOf(from);
    bool wasOpen = false;
    for (const int64_t own : call.players.accountsOf(player)) {
        for (const int64_t other : others) {
            if (numberOf(own, requests, std::to_string(other)) == 0)
                continue;
            keepNumber(own, requests, std::to_string(other), 0);
            wasOpen = true;
        }
    }
    if (!wasOpen)
        return false;
    if (accept)
        befriend(player, others.front());
    // While too many requests are open, simulated players send no more. When the player answers one, the next comes
    // tomorrow. Otherwise, all that were held back would come at once.
    if (nextRequestTo(player) <= call.now())
        keepNumber(player, social, nextRequest, call.now() + day);
    return true;
}

std::vector<int64_t> Friendships::askedBy(int64_t player) const {
    std::vector<int64_t> asked = call.records.playersWith(requests, std::to_string(player));
    std::erase_if(asked, [&](int64_t other) { return numberOf(other, requests, std::to_string(player)) == 0; });
    return asked;
}

std::vector<int64_t> Friendships::requestsTo(int64_t player) const {
    letOthersAsk(player);
    return openRequests(player);
}

std::vector<int64_t> Friendships::openRequests(int64_t player) const {
    const std::vector<int64_t> own = call.players.accountsOf(player);
    const std::vector<int64_t> known = friendsOf(player);
    std::vector<int64_t> open;
    for (const int64_t account : own) {
        for (const Records::Record& record : call.records.all(account, requests)) {
            if (record.json == "0")
                continue;
            const int64_t from = call.players.accountsOf(Utils::stringToInt64(record.key)).front();
            if (call.players.hasName(from) && !contains(own, from) && !contains(known, from) && !contains(open, from))
                open.push_back(from);
        }
    }
    return open;
}

int64_t Friendships::nextRequestTo(int64_t player) const {
    int64_t latest = 0;
    for (const int64_t account : call.players.accountsOf(player))
        latest = std::max(latest, numberOf(account, social, nextRequest));
    return latest;
}

void Friendships::letOthersAsk(int64_t player) const {
    const int64_t known = nextRequestTo(player);
    int64_t due = known;
    if (due == 0)
        due = (numberOf(player, social, registered) > 0 ? numberOf(player, social, registered) : call.now()) +
              firstRequestAfter;
    while (due <= call.now() && openRequests(player).size() < mostOpenRequests) {
        const int64_t next = whoAsksNext(player);
        if (next == 0)
            break;
        keepNumber(player, requests, std::to_string(next), due);
        due += day;
    }
    if (due != known)
        keepNumber(player, social, nextRequest, due);
}

// Returns the next simulated player who sends a friend request, or 0 if there is none. Each asks only once. The first
// one in the content never asks, so that players can search for them by their code.
int64_t Friendships::whoAsksNext(int64_t player) const {
    const std::vector<int64_t> own = call.players.accountsOf(player);
    const std::vector<int64_t> everybody = call.players.madeUp();
    const auto candidates = static_cast<int64_t>(everybody.size()) - 1;
    for (int64_t i = 0; i < candidates; ++i) {
        const int64_t next = everybody[static_cast<size_t>(1 + (player + i) % candidates)];
        const std::string key = std::to_string(next);
        if (std::ranges::all_of(own, [&](int64_t account) {
                return call.records.get(account, requests, key).empty() &&
                       call.records.get(account, friends, key).empty();
            }))
            return next;
    }
    return 0;
}

// Likes and numbers

void Friendships::like(int64_t from, int64_t to) const {
    if (from != to && call.players.isKnown(to))
        keepNumber(to, likes, std::to_string(from), numberOf(to, likes, std::to_string(from)) + 1);
}

void Friendships::takeOver(int64_t oldAccount, int64_t player) const {
    for (const int64_t other : friendsOf(oldAccount))
        befriend(player, other);
    for (const int64_t other : requestsTo(oldAccount))
        ask(other, player);
    for (const int64_t other : askedBy(oldAccount))
        ask(player, other);
    for (const auto& [id, sender, number] : call.records.all(oldAccount, likes))
        keepNumber(player, likes, sender, std::max(Utils::stringToInt64(number), numberOf(player, likes, sender)));
}

std::string Friendships::statsOf(int64_t player) const {
    const auto madeUp = [&](const char* key) {
        return Utils::stringToInt64(call.players.get(player, social, key, "0"));
    };
    int64_t numLikes = madeUp("numGameLikes");
    for (const Records::Record& record : call.records.all(player, likes))
        numLikes += Utils::stringToInt64(record.json);
    return fmt::format(R"({{"userId":{},"numFriends":{},"numGameLikes":{}}})", player,
                       madeUp("numFriends") + std::ssize(friendsOf(player)), numLikes);
}

// Chips at the tables

std::vector<int64_t> Friendships::stakesOf(const std::vector<int64_t>& players) const {
    const int64_t turn = call.now() / timeAtTable;
    std::vector<int64_t> stakes(players.size());
    std::vector<size_t> madeUp;
    for (size_t i = 0; i < players.size(); ++i) {
        if (!isMadeUp(players[i]))
            continue;
        madeUp.push_back(i);
        const int64_t chips = Utils::stringToInt64(call.players.get(players[i], "currency", "COIN", "0"));
        if (mixed(players[i], turn) % playing == 0)
            stakes[i] = std::max(chips / partOfChips, lowStakes);
    }
    if (!madeUp.empty())
        stakes[madeUp[static_cast<uint64_t>(turn) % madeUp.size()]] = lowStakes;
    return stakes;
}

} // namespace backend
