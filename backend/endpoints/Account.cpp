#include "app_core/Utils.h"
#include "backend/Records.h"
#include "backend/endpoints/Endpoints.h"

#include <fmt/format.h>

namespace backend {

namespace {

using enum EWho;

// Each record of a kind as one JSON object of the array.
template <typename F>
std::string arrayOf(const Call& call, int64_t player, const char* kind, F&& write) {
    std::vector<std::string> elements;
    for (const Records::Record& record : call.records.all(player, kind))
        elements.push_back(write(record));
    return jsonArray(elements);
}

std::string collectablesOf(const Call& call, int64_t player) {
    return arrayOf(call, player, "collectableV2", [player](const Records::Record& record) {
        return fmt::format(R"({{"userCollectableId":{},"userId":{},"collectableId":{},"count":{}}})", record.id, player,
                           record.key, record.json);
    });
}

std::string selectionsOf(const Call& call, int64_t player) {
    return arrayOf(call, player, "selection", [player](const Records::Record& record) {
        return fmt::format(R"({{"userSelectionId":{},"userId":{},"selectionType":{},"selectionId":{}}})", record.id,
                           player, record.key, record.json);
    });
}

std::string currenciesOf(const Call& call, int64_t player) {
    return arrayOf(call, player, "currency", [player](const Records::Record& record) {
        return fmt::format(R"({{"userId":{},"currencyId":{},"balance":{}}})", player, jsonText(record.key),
                           record.json);
    });
}

Reply collectables(const Call& call) {
    return {200, collectablesOf(call, call.player())};
}

Reply addCollectable(const Call& call) {
    call.records.keep(call.player(), "collectableV2", std::to_string(call.number("collectableId")),
                      std::to_string(call.number("finalCount")));
    return {};
}

Reply oldCollectables(const Call& call) {
    return {
        200, arrayOf(call, call.player(), "collectable", [&](const Records::Record& record) {
            return fmt::format(
                R"({{"userCollectableId":{},"userId":{},"collectableId":{},"count":{},"expiresAtTimestampSecs":-1}})",
                record.id, call.player(), jsonText(record.key), record.json);
        })};
}

Reply addOldCollectable(const Call& call) {
    const std::string id = call.text("collectableId");
    const int64_t count = Utils::stringToInt64(call.records.get(call.player(), "collectable", id));
    call.records.keep(call.player(), "collectable", id, std::to_string(count + 1));
    return {};
}

Reply selections(const Call& call) {
    return {200, selectionsOf(call, call.player())};
}

Reply select(const Call& call) {
    call.records.keep(call.player(), "selection", std::to_string(call.number("selectionType")),
                      std::to_string(call.number("selectionId")));
    return {};
}

Reply keepPreference(const Call& call) {
    call.records.keep(call.player(), "preference", call.text("preferenceName"),
                      fmt::format(R"({{"numericValue":{},"stringValue":{}}})", call.number("numericValue"),
                                  jsonText(call.text("stringValue"))));
    return {};
}

Reply publicStats(const Call& call) {
    const std::string kept = call.records.get(call.player(), "preference", "ARE_STATS_PUBLIC");
    const bool isPublic = !kept.starts_with(R"({"numericValue":0,)");
    return {200, fmt::format(R"({{"userId":{},"areStatsPublic":{},"userKeyValueDatas":[]}})", call.player(), isPublic)};
}

Reply fullProfile(const Call& call) {
    const int64_t player = call.number("ofUserId");
    if (call.records.deviceOf(player).empty())
        return {404};
    // The device's identifier stays here: it is the password.
    const auto profile = [&](const char* name, const char* fallback) {
        return call.records.get(player, "profile", name, fallback);
    };
    const std::string user =
        fmt::format(R"({{"userId":{},"facebookId":{},"name":{},"profilePicId":{},"profilePicId2":{}}})", player,
                    profile("facebookId", R"("")"), profile("name", R"("")"), profile("profilePicId", "3"),
                    profile("profilePicId2", "-1"));
    return {200, fmt::format(R"({{"user":{},"userCurrencies":{},"userSocialStats":{},"userSelections":{},)"
                             R"("userCollectablesV2":{}}})",
                             user, currenciesOf(call, player),
                             fmt::format(R"({{"userId":{},"numFriends":0,"numGameLikes":0}})", player),
                             selectionsOf(call, player), collectablesOf(call, player))};
}

constexpr Endpoint rows[] = {
    {"GET", "/collectablesV2/getAll", TOKEN, "[]"},
    {"GET", "/collectables/getAll", TOKEN, "[]"},
    {"GET", "/userCollectablesV2/{player}/userCollectable/getByType", TOKEN, collectables},
    {"GET", "/userCollectablesV2/{player}/userCollectable/add", PLAYER, addCollectable},
    {"GET", "/userCollectables/{player}/userCollectable/getByType", TOKEN, oldCollectables},
    {"GET", "/userCollectables/{player}/userCollectable/add", PLAYER, addOldCollectable},
    {"GET", "/userSelection/{player}/getByType", TOKEN, selections},
    {"GET", "/userSelection/{player}/addOrUpdate", PLAYER, select},

    {"GET", "/users/profile/getFullProfileInfo", TOKEN, fullProfile},
    {"GET", "/user/{player}/userKeyValueData/publicStats", TOKEN, publicStats},
    {"GET", "/user/{player}/userPreference/update", PLAYER, keepPreference},

    {"GET", "/user/getAllConnectedAccountsForRestore", TOKEN,
     R"({"textToShow":"","isEligibleForRestore":false,"userList":[],"connectedAccountIdList":[]})"},
    {"GET", "/user/restoreUsersDataToNewDevice", TOKEN, R"({"textToShow":"","isEligibleForRestore":false})"},
    {"GET", "/user/submitUserDataDeletionRequest", TOKEN, R"({"success":false})"},
};

} // namespace

std::span<const Endpoint> accountEndpoints() {
    return rows;
}

} // namespace backend
