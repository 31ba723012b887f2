#include "backend/Content.h"
#include "backend/Tournaments.h"
#include "backend/endpoints/Endpoints.h"

namespace backend {

namespace {

using enum EWho;

// Deletes the caller's own tournament results, even if the call names another player.
Reply clearOwnResults(const Call& call) {
    Tournaments::forget(call.records, call.caller);
    return {};
}

// Returns who plays at the online poker tables, for administrators. The running game checks the credentials.
Reply pokerStatus(const Call& call) {
    const std::string status = call.ask("poker_status", call.text("authstr1") + "\n" + call.text("authstr2"));
    return status.empty() ? Reply{401} : Reply{200, status};
}

// Returns a package of files that replace those of the app, for testers.
Reply resources(const Call& call) {
    return call.content.serve("resources.zip").value_or(Reply{404});
}
Reply resourcesVersion(const Call& call) {
    return call.content.serve("resources.version").value_or(Reply{404});
}

constexpr Endpoint rows[] = {
    {"GET", "/adminQA/clearHackerFromLeaderboardByAdmin", TOKEN, clearOwnResults},
    {"GET", "/poker/json", ANYONE, pokerStatus},
    {"GET", "/resources.zip", ANYONE, resources},
    {"GET", "/resources.version", ANYONE, resourcesVersion},
};

} // namespace

std::span<const Endpoint> qaEndpoints() {
    return rows;
}

} // namespace backend
