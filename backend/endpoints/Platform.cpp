/*
 * Answers requests for the age policy, which comes from the content, and for two legal pages,
 * whose text is fixed here and which page() wraps in HTML.
 */
#include "backend/Content.h"
#include "backend/endpoints/Endpoints.h"

namespace backend {

namespace {

using enum EWho;

Reply agePolicy(const Call& call) {
    // Without the file, the game still gets a valid JSON object, only an empty one.
    return {200, call.content.json("age_policy.json").value_or("{}")};
}

// Both strings go into the HTML unescaped, and the title twice, so pass only fixed text without
// characters such as < or &.
Reply page(const std::string& title, const std::string& text) {
    return {200,
            "<!DOCTYPE html><html><head><meta charset=\"utf-8\"><title>" + title + "</title></head><body><h1>" + title +
                "</h1><p>" + text + "</p></body></html>",
            "text/html; charset=utf-8"};
}

Reply privacyPolicy(const Call&) {
    return page("Privacy", "The game keeps your progress on this machine and sends it nowhere.");
}

Reply userAgreement(const Call&) {
    return page("User Agreement",
                "Chips, gems and prizes are play money: they cannot be bought, sold or paid out here. "
                "Play fair, and be kind in the chat.");
}

constexpr Endpoint rows[] = {
    {"GET", "/appconfig/getplayagesignalpolicy", ANYONE, agePolicy},
    {"POST", "/user/{player}/submitPlayAgeSignalStatus", PLAYER},
    {"GET", "/pages/privacypolicy", ANYONE, privacyPolicy},
    {"GET", "/pages/useragreement", ANYONE, userAgreement},
};

} // namespace

std::span<const Endpoint> platformEndpoints() {
    return rows;
}

} // namespace backend
