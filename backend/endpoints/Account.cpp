#include "app_core/settings/ProtectedSettings.h"
#include "app_core/text/JsonText.h"
#include "app_core/text/Utils.h"
#include "backend/Friendships.h"
#include "backend/Logins.h"
#include "backend/PassSeason.h"
#include "backend/Players.h"
#include "backend/Records.h"
#include "backend/endpoints/Endpoints.h"

#include <fmt/format.h>

namespace backend {

namespace {

using enum EWho;

// Returns a JSON array with an object for each record of this kind. If `write` returns an empty string, the record is
// left out.
template <typename F>
std::string arrayOf(const Call& call, int64_t player, const char* kind, F&& write) {
    std::vector<std::string> elements;
    for (const Records::Record& record : call.players.all(player, kind))
        if (std::string element = write(record); !element.empty())
            elements.push_back(std::move(element));
    return jsonArray(elements);
}

std::string collectablesOf(const Call& call, int64_t player) {
    return arrayOf(call, player, "collectableV2", [&call, player](const Records::Record& record) {
        if (!PassSeason(call).counts(player, record.key))
            return std::string();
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
    return arrayOf(call, player, "currency", [&call, player](const Records::Record& record) {
        if (!PassSeason(call).counts(player, record.key))
            return std::string();
        return fmt::format(R"({{"userId":{},"currencyId":{},"balance":{}}})", player, jsonText(record.key),
                           record.json);
    });
}

Reply collectables(const Call& call) {
    return {200, collectablesOf(call, call.player())};
}

Reply addCollectable(const Call& call) {
    const std::string id = std::to_string(call.number("collectableId"));
    call.records.keep(call.player(), "collectableV2", id, std::to_string(call.number("finalCount")));
    PassSeason(call).note(call.player(), id);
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
    const int64_t player = call.player();
    const bool isPublic =
        !call.players.get(player, "preference", "ARE_STATS_PUBLIC", "").starts_with(R"({"numericValue":0,)");
    const std::string stats = arrayOf(call, player, "stat", [player](const Records::Record& record) {
        return fmt::format(R"({{"id":"{}","userId":{},"fieldName":{},"fieldNumericValue":{}}})", record.id, player,
                           jsonText(record.key), record.json);
    });
    return {200, fmt::format(R"({{"userId":{},"areStatsPublic":{},"userKeyValueDatas":{}}})", player, isPublic, stats)};
}

Reply fullProfile(const Call& call) {
    const int64_t player = call.number("ofUserId");
    if (!call.players.isKnown(player))
        return {404};
    return {200, fmt::format(R"({{"user":{},"userCurrencies":{},"userSocialStats":{},"userSelections":{},)"
                             R"("userCollectablesV2":{}}})",
                             call.players.user(player), currenciesOf(call, player), Friendships(call).statsOf(player),
                             selectionsOf(call, player), collectablesOf(call, player))};
}

// Returns the caller's other accounts, except those that never reported chips. The one with the most XP comes first. If
// two have the same XP, the newer one comes first, since it has already taken over the data of the older one.
std::vector<int64_t> connectedAccounts(const Call& call) {
    std::vector<int64_t> accounts = call.players.accountsOf(call.caller);
    std::erase_if(accounts, [&call](int64_t account) {
        return account == call.caller || call.records.get(account, "currency", "COIN").empty();
    });
    std::ranges::sort(accounts, std::greater(), [&call](int64_t account) {
        return std::pair(Utils::stringToInt64(call.records.get(account, "currency", "XP")), account);
    });
    return accounts;
}

Reply accountsToRestore(const Call& call) {
    std::vector<std::string> users;
    std::vector<std::string> ids;
    for (const int64_t account : connectedAccounts(call)) {
        users.push_back(call.players.user(account));
        ids.push_back(std::to_string(account));
    }
    return {200,
            fmt::format(R"({{"textToShow":"","isEligibleForRestore":{},"userList":{},"connectedAccountIdList":{}}})",
                        !ids.empty(), jsonArray(users), jsonArray(ids))};
}

// Adds the account, and those whose data was restored there, also by way of others. Leaves out accounts on which
// something was restored after that, since the player has moved back there.
void addRestored(const Call& call, int64_t player, std::set<int64_t>& accounts) {
    accounts.insert(player);
    for (const Records::Record& restored : call.records.all(player, "restored")) {
        const int64_t older = Utils::stringToInt64(restored.key);
        // Each new record gets a higher id.
        const std::vector<Records::Record> others = call.records.all(older, "restored");
        if (!accounts.contains(older) && (others.empty() || others.back().id < restored.id))
            addRestored(call, older, accounts);
    }
}

// Copies the old account's collectables, friends, friend requests, invited friends, likes, selections and world tour to
// the caller's account. The old account only loses what takeOverInvitations() moves. Balances, name and picture aren't
// copied: the game takes them over itself and reports them. It also keeps the better world tour progress of the two
// accounts. If the game misses the response, it sends the call again. The second call copies nothing, so that it can't
// overwrite what the player has changed since.
Reply restore(const Call& call) {
    const int64_t old = call.number("oldUserId");
    const std::vector<int64_t> accounts = connectedAccounts(call);
    const bool isHis = call.number("newUserId") == call.caller && call.number("connectedAccountId") == old &&
                       std::ranges::find(accounts, old) != accounts.end();
    const std::string oldId = std::to_string(old);
    if (isHis && call.records.get(call.caller, "restored", oldId) != "true") {
        const PassSeason season(call);
        const auto countOf = [&](int64_t player, const char* kind, const std::string& key) {
            return season.counts(player, key) ? Utils::stringToInt64(call.records.get(player, kind, key)) : 0;
        };
        for (const char* kind : {"collectableV2", "collectable"})
            for (const auto& [id, key, count] : call.records.all(old, kind))
                if (countOf(old, kind, key) > countOf(call.caller, kind, key)) {
                    call.records.keep(call.caller, kind, key, count);
                    season.note(call.caller, key);
                }
        Friendships(call).takeOver(old, call.caller);
        takeOverInvitations(call, old);
        for (const auto& [id, type, selected] : call.records.all(old, "selection"))
            call.records.keep(call.caller, "selection", type, selected);
        for (const auto& [id, type, json] : call.records.all(old, "worldTour")) {
            rapidjson::Document place;
            place.Parse(json);
            place["userId"].SetInt64(call.caller);
            call.records.keep(call.caller, "worldTour", type, toJsonText(place));
        }
        call.records.keep(call.caller, "restored", oldId, "true");
        // The old account may be deleted before this one, so also note those whose data was restored there. The value
        // "false" means that they can still be restored here themselves.
        std::set<int64_t> older;
        addRestored(call, old, older);
        for (const int64_t account : older)
            if (account != call.caller && call.records.get(call.caller, "restored", std::to_string(account)).empty())
                call.records.keep(call.caller, "restored", std::to_string(account), "false");
    }
    return {200, fmt::format(R"({{"textToShow":"","isEligibleForRestore":{}}})", isHis)};
}

// Deletes the account, and clears the player's others whose data was restored there. The rest stays: the player may
// only want to clear a phone that they no longer use, or on which they had started from scratch.
//
// Cleared accounts lose everything that concerns the person: name, social account, friends, results. But they keep what
// was won and bought, and the settings, which the game sends only when they change. Somebody else may have got the
// phone, and the server can't always tell. It can't check either whether the social account really is the player's.
void forget(const Call& call, int64_t player) {
    const std::string owner = call.players.ownerOf(player);
    const std::vector<int64_t> own = call.players.accountsOf(player);
    std::set<int64_t> restored;
    addRestored(call, player, restored);
    std::vector<int64_t> cleared;
    std::vector<int64_t> kept;
    for (const int64_t account : own)
        (restored.contains(account) ? cleared : kept).push_back(account);
    // The player can't accept another invitation on their other phones.
    const auto wasInvited = [&](int64_t account) {
        return !call.records.get(account, "referral", "enteredCode").empty();
    };
    if (std::ranges::any_of(own, wasInvited))
        for (const int64_t account : own)
            if (!wasInvited(account))
                call.records.keep(account, "referral", "enteredCode", R"("")");

    const Friendships friendships(call);
    if (kept.empty()) {
        for (const int64_t deleted : call.records.playersWith("deletedAccount", "owner", owner))
            call.records.forget(deleted);
    } else {
        for (const int64_t account : cleared)
            friendships.takeOver(account, kept.front());
        // Let codes of the deleted account lead to the others. Nobody can log in with a negative id.
        call.records.keep(-player, "deletedAccount", "owner", owner);
    }
    for (const int64_t account : cleared) {
        friendships.leaveAll(account);
        if (account == player)
            call.records.forget(account);
        else
            call.records.forgetAllBut(account,
                                      {"battlePassSeason", "collectable", "collectableV2", "currency", "preference",
                                       "referral", "referralReward", "referredUser", "selection", "worldTour"});
        call.logins.end(account);
    }
}

Reply deleteAccount(const Call& call) {
    const int64_t offset = Utils::stringToInt64(ProtectedSettings::get("deletion_token_offset"));
    const bool accepted = offset != 0 && call.text("secret") == Utils::hashUserID(call.caller + offset);
    if (accepted)
        forget(call, call.caller);
    return {200, fmt::format(R"({{"success":{}}})", accepted)};
}

constexpr Endpoint rows[] = {
    {"GET", "/collectablesV2/getAll", TOKEN, "[]"},
    {"GET", "/userCollectablesV2/{player}/userCollectable/getByType", TOKEN, collectables},
    {"GET", "/userCollectablesV2/{player}/userCollectable/add", PLAYER, inOneWrite<addCollectable>},
    {"GET", "/userCollectables/{player}/userCollectable/getByType", TOKEN, oldCollectables},
    {"GET", "/userCollectables/{player}/userCollectable/add", PLAYER, inOneWrite<addOldCollectable>},
    {"GET", "/userSelection/{player}/getByType", TOKEN, selections},
    {"GET", "/userSelection/{player}/addOrUpdate", PLAYER, select},

    {"GET", "/users/profile/getFullProfileInfo", TOKEN, fullProfile},
    {"GET", "/user/{player}/userKeyValueData/publicStats", TOKEN, publicStats},
    {"GET", "/user/{player}/userPreference/update", PLAYER, keepPreference},

    {"GET", "/user/getAllConnectedAccountsForRestore", TOKEN, accountsToRestore},
    {"GET", "/user/restoreUsersDataToNewDevice", TOKEN, inOneWrite<restore>},
    {"GET", "/user/submitUserDataDeletionRequest", TOKEN, inOneWrite<deleteAccount>},
};

} // namespace

std::span<const Endpoint> accountEndpoints() {
    return rows;
}

} // namespace backend
