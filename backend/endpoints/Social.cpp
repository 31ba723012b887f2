/*
 * Answers the game's requests about friends, followers, likes and the tables where players sit.
 * The table of rows near the end ties each path to a handler, which reads its ids from the call
 * and replies with JSON. Friendships, requests, likes and statistics are left to Friendships,
 * while following is kept here as pairs of records. Handlers that change something run through
 * inOneWrite.
 */
#include "app_core/text/Utils.h"
#include "backend/Friendships.h"
#include "backend/Players.h"
#include "backend/Records.h"
#include "backend/endpoints/Endpoints.h"

#include <fmt/format.h>

namespace backend {

namespace {

using enum EWho;

// Kinds of records: whom a player follows, and who follows them. The key is the other player's id. The value is "1", or
// "0" once they have stopped.
constexpr const char* follows = "follows";
constexpr const char* followedBy = "followedBy";

// Keeps the order of the ids and adds one entry for each, so an id that occurs twice is also
// listed twice.
Reply users(const Call& call, const std::vector<int64_t>& ids) {
    std::vector<std::string> found;
    found.reserve(ids.size());
    for (const int64_t id : ids)
        found.push_back(call.players.user(id));
    return {200, jsonArray(found)};
}

// Splits a list as the game writes it, such as "[12,15]".
std::vector<std::string> listOf(const Call& call, const char* name) {
    // For "[12,15]", the 5 characters after the bracket remain, and "12,15" is split. The check
    // catches "[]" and also keeps size() - 2 from wrapping around for shorter texts.
    const std::string text = call.text(name);
    if (text.size() <= 2)
        return {};
    return Utils::split(text.substr(1, text.size() - 2), ',');
}

Reply friends(const Call& call) {
    return users(call, Friendships(call).friendsOf(call.player()));
}

Reply friendRequests(const Call& call) {
    return users(call, Friendships(call).requestsTo(call.player()));
}

// A refused request also gets status 200, so the failure shows only in the body.
Reply askForFriendship(const Call& call) {
    if (Friendships(call).ask(call.player(), call.number("toUserId")))
        return {200, R"({"status":"OK"})"};
    return {200, R"({"status":"ERROR","errorDescription":"There is no such player."})"};
}

// Any action other than the two known ones changes nothing and gets the same reply.
Reply answerRequest(const Call& call) {
    const std::string action = call.text("action");
    if (action == "ACCEPT" || action == "DECLINE")
        Friendships(call).answer(call.player(), call.number("other"), action == "ACCEPT");
    return {};
}

Reply endFriendship(const Call& call) {
    Friendships(call).unfriend(call.player(), call.number("other"));
    return {};
}

// The parameter is a reference to one of the constants above, since a pointer to a string literal
// can't be a template argument.
template <const char* const& kind>
Reply followList(const Call& call) {
    // Records stay after a player stops following, so those with "0" must be left out here, as
    // must players who are no longer known.
    std::vector<int64_t> ids;
    for (const Records::Record& record : call.records.all(call.player(), kind))
        if (record.json == "1" && call.players.isKnown(Utils::stringToInt64(record.key)))
            ids.push_back(Utils::stringToInt64(record.key));
    return users(call, ids);
}

// Stores the relation from both sides. If 12 follows 15, then 12 gets a `follows` record with the
// key "15", and 15 gets a `followedBy` record with the key "12". Both need the same state, or the
// two players' lists would contradict each other. Following oneself or an unknown player is
// silently ignored.
void follow(const Call& call, int64_t other, const char* state) {
    if (other == call.player() || !call.players.isKnown(other))
        return;
    call.records.keep(call.player(), follows, std::to_string(other), state);
    call.records.keep(other, followedBy, std::to_string(call.player()), state);
}

Reply startFollowing(const Call& call) {
    follow(call, call.number("toUserId"), "1");
    return {};
}

Reply stopFollowing(const Call& call) {
    follow(call, call.number("other"), "0");
    return {};
}

Reply socialStats(const Call& call) {
    return {200, Friendships(call).statsOf(call.player())};
}

// The path has no player in it, so the likes come from the caller.
Reply likeGame(const Call& call) {
    for (const std::string& id : listOf(call, "toUserIdList"))
        Friendships(call).like(call.caller, Utils::stringToInt64(id));
    return {};
}

// Adds the player's friends from the social network, if they have signed in with it here too.
Reply addSocialFriends(const Call& call) {
    for (const std::string& id : listOf(call, "fbIdList")) {
        if (id.empty())
            continue;
        // Several accounts can have the same id, and each of them becomes a friend.
        for (const int64_t other : call.records.playersWith("profile", "facebookId", jsonText(id)))
            Friendships(call).befriend(call.player(), other);
    }
    return {};
}

// Looks up the first account of the code's owner, which may differ from the one that the code
// names. front() needs accountsOf() to return at least one account, even for a code that belongs
// to nobody. An account without a name is answered with the id 0.
Reply userByCode(const Call& call) {
    const int64_t player = call.players.accountsOf(Utils::decodeHashedUserID(call.text("code"))).front();
    return {200, call.players.hasName(player) ? call.players.user(player) : R"({"userId":0})"};
}

// Returns where players sit. Only the game servers know that, so the running game is asked. The question has a line for
// each player, with the chips that a simulated player is playing for, and the player's name and picture.
Reply places(const Call& call) {
    const std::vector<std::string> asked = listOf(call, "userIdList");
    std::vector<int64_t> ids;
    std::ranges::transform(asked, std::back_inserter(ids), Utils::stringToInt64);
    // The stakes are matched to the ids by index, so there must be one for each id, in the same
    // order.
    const std::vector<int64_t> stakes = Friendships(call).stakesOf(ids);
    std::string question;
    for (size_t i = 0; i < ids.size(); ++i)
        question += fmt::format("{} {} {}\n", ids[i], stakes[i], call.players.user(ids[i]));
    const std::string answer = call.ask("places", question);
    // An empty answer becomes an empty list, so that the body is still valid JSON.
    return {200, answer.empty() ? "[]" : answer};
}

constexpr Endpoint rows[] = {
    {"GET", "/social/users/{player}/friends", PLAYER, friends},
    {"PUT", "/social/users/{player}/friends/{other}/unfriend", PLAYER, inOneWrite<endFriendship>},
    {"GET", "/social/users/{player}/friend-requests", PLAYER, inOneWrite<friendRequests>},
    {"POST", "/social/users/{player}/friend-requests", PLAYER, inOneWrite<askForFriendship>},
    {"PUT", "/social/users/{player}/friend-requests/{other}", PLAYER, inOneWrite<answerRequest>},
    {"POST", "/social/users/{player}/submitFacebookFriends", PLAYER, inOneWrite<addSocialFriends>},

    {"GET", "/social/users/{player}/followers", PLAYER, followList<followedBy>},
    {"GET", "/social/users/{player}/followedusers", PLAYER, followList<follows>},
    {"POST", "/social/users/{player}/followedusers", PLAYER, inOneWrite<startFollowing>},
    {"PUT", "/social/users/{player}/following/{other}", PLAYER, inOneWrite<stopFollowing>},

    {"GET", "/social/users/{player}/userSocialStats", TOKEN, socialStats},
    {"POST", "/social/userGameLikes", TOKEN, inOneWrite<likeGame>},
    {"GET", "/user/getUserByHid/{code}", TOKEN, userByCode},
    {"GET", "/tcpserverinfo/userconnectionstatus/getForUsers", TOKEN, places},

    {"GET", "/reportabuse/reportNewAbuse", TOKEN},
};

} // namespace

std::span<const Endpoint> socialEndpoints() {
    // The span stays valid after the return because the rows live as long as the program.
    return rows;
}

} // namespace backend
