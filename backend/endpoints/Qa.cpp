#include "backend/Content.h"
#include "backend/Tournaments.h"
#include "backend/endpoints/Endpoints.h"

namespace backend {

namespace {

using enum EWho;

// Whoever asks, and whomever he names: only his own results go.
Reply clearOwnResults(const Call& call) {
    Tournaments::forget(call.records, call.caller);
    return {};
}

// Who plays at the online poker tables, for administrators. The program knows the credentials.
Reply pokerStatus(const Call& call) {
    const std::string status = call.ask("poker_status", call.text("authstr1") + "\n" + call.text("authstr2"));
    return status.empty() ? Reply{401} : Reply{200, status};
}

// Files in place of packaged ones, for testers.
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
