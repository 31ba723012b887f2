#include "app_core/text/JsonText.h"
#include "app_core/text/Utils.h"
#include "backend/Content.h"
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

// The balances that the response to a registration contains: the name of each currency, and the name of its member.
constexpr std::pair<const char*, const char*> balanceMembers[] = {
    {"COIN", "userCoinBalance"},
    {"GEMS", "userGemBalance"},
    {"XP", "userXPBalance"},
    {"BATTLE_PASS_POINTS", "userBattlePassPointsBalance"},
    {"FAMEPOINTS", "userFamePointsBalance"},
};

// The values in a registration that are saved as the player's profile.
constexpr const char* profileTexts[] = {"id2", "email", "facebookId", "name"};
constexpr const char* profileNumbers[] = {"profilePicId", "profilePicId2", "osType", "useFacebookIdInProfilePic"};

// Converts a setting to a string, since the game ignores all settings if one of them isn't a string.
std::string asText(const rapidjson::Value& value) {
    return value.IsString() ? value.GetString() : toJsonText(value);
}

Reply appConfig(const Call& call) {
    const std::string prefix = call.address + "/content/";
    std::map<std::string, std::string> values = {
        {"cdn_other_assets_url_prefix", prefix},
        {"cdn_base_url_v2", prefix},
        {"table_bg_asset_url_prefix", prefix},
    };
    rapidjson::Document document;
    if (document.Parse(call.content.json("appconfig.json").value_or("{}")).IsObject()) {
        for (const auto& [name, value] : document.GetObject())
            values[name.GetString()] = asText(value);
    }
    // Send the current time. The time that the content sets is only the one at which the clock started.
    values["server_unix_timestamp"] = std::to_string(call.content.clock().toldMillis());
    std::vector<std::string> members;
    members.reserve(values.size());
    for (const auto& [name, value] : values)
        members.push_back(jsonText(name) + ":" + jsonText(value));
    return {200, "{" + Utils::join(members, ",") + "}"};
}

Reply featureConfig(const Call& call) {
    return {200, call.content.json("features/" + call.text("featureName") + ".json").value_or("{}")};
}

// Finds out who owns the player's phone now, as the class Players explains. Call it before the new profile is saved.
void updateOwner(const Call& call, int64_t player) {
    const std::string signedOut = R"("")";
    const std::string former = call.players.ownerOf(player);
    std::string owner = jsonText(call.text("facebookId"));
    if (owner == signedOut) {
        // The logout itself changes the name, too, so that doesn't count.
        const bool wasSignedOut = call.records.get(player, "profile", "facebookId", signedOut) == signedOut;
        const bool hasNewName = call.records.get(player, "profile", "name") != jsonText(call.text("name"));
        owner = wasSignedOut && hasNewName ? "" : former;
    }
    if (owner == former)
        return;
    // The former owner keeps the friends that they made on this phone.
    std::vector<int64_t> others = call.players.accountsOf(player);
    std::erase(others, player);
    if (!others.empty())
        Friendships(call).takeOver(player, others.front());
    call.records.keep(player, "social", "owner", owner);
}

Reply registration(const Call& call) {
    Records& records = call.records;
    std::string device = call.text("id1");
    // Without a device id, the account gets a secret one. Nobody can log in to it, and the next player without an id
    // gets another account.
    if (device.empty())
        device = Logins::makeSecret();
    int64_t player = records.playerWithDevice(device);
    const bool existing = player > 0;
    if (!existing) {
        player = records.addPlayer(device);
        records.keep(player, "social", "registered", std::to_string(call.now()));
    }
    updateOwner(call, player);
    records.keep(player, "social", "signedIn", std::to_string(call.now()));
    for (const char* name : profileTexts)
        records.keep(player, "profile", name, jsonText(call.text(name)));
    for (const char* name : profileNumbers)
        records.keep(player, "profile", name, std::to_string(call.number(name)));

    std::string body = fmt::format(R"({{"userId":{},"existingUser":{})", player, existing);
    for (const auto& [currency, member] : balanceMembers) {
        if (const std::string balance = records.get(player, "currency", currency);
            !balance.empty() && PassSeason(call).counts(player, currency))
            body += fmt::format(R"(,"{}":{})", member, balance);
    }
    return {200, body + "}"};
}

// If the backend's database was lost, players still log in with their old ids, and get their accounts back. Higher ids
// than this are refused: each new account gets the id after the highest existing one, so the ids could run out.
constexpr int64_t highestLostPlayer = 999'999'999;

Reply login(const Call& call) {
    const int64_t player = call.number("username");
    const std::string device = call.text("password");
    const std::string known = call.records.deviceOf(player);
    if (player < 1 || device.empty() || (!known.empty() && known != device))
        return {401};
    if (known.empty()) {
        if (player > highestLostPlayer || call.players.isKnown(player))
            return {401};
        // The account was lost with the database, but the game still knows its id. Add it again.
        call.records.addPlayer(player, device);
    }
    return {200, "{}", "application/json", {"x-auth-token: " + call.logins.issueToken(player)}};
}

// Returns the address from which the game can download a picture, or status 404 if there is no such picture.
Reply fileAddress(const Call& call, const std::string& path) {
    if (!call.content.hasFile(path))
        return {404};
    std::string address = call.address + "/content";
    for (const std::string& part : Utils::split(path, '/'))
        address += "/" + Utils::url_encode(part);
    return {200, R"({"cdnURL":)" + jsonText(address) + "}"};
}

Reply profilePicture(const Call& call) {
    return fileAddress(call, "qorin_profilepic_cdn/" + call.text("picCDNID"));
}

Reply roomTheme(const Call& call) {
    return fileAddress(call, "cdn/room_themes/" + call.text("roomThemeID") + ".jpg");
}

Reply collectableImage(const Call& call) {
    return fileAddress(call, call.text("collectableImagePath"));
}

Reply profilePictureImage(const Call& call) {
    return fileAddress(call, call.text("imagePath"));
}

Reply keepBalance(const Call& call) {
    const std::string currency = call.text("currency");
    call.records.keep(call.player(), "currency", currency, std::to_string(call.number("balance")));
    // The game may have been open on this phone since before the player started it on another one.
    if (call.players.accountsOf(call.player()).front() != call.player())
        call.records.keep(call.player(), "social", "signedIn", std::to_string(call.now()));
    PassSeason(call).note(call.player(), currency);
    return {};
}

constexpr Endpoint rows[] = {
    {"GET", "/appconfig/getall", ANYONE, appConfig},
    {"GET", "/genericfeatureconfig/getconfig", TOKEN, featureConfig},

    {"GET", "/user/createOrUpdateV2", ANYONE, inOneWrite<registration>},
    {"POST", "/login", ANYONE, inOneWrite<login>},
    {"POST", "/user/{player}/userCurrency/{currency}", PLAYER, inOneWrite<keepBalance>},
    {"GET", "/user/{player}/submitPreferenceSecurityStatus", PLAYER},

    {"GET", "/cdn/getCDNInfoForProfilePic/", ANYONE, profilePicture},
    {"GET", "/cdn/getCDNInfoForRoomTheme/", ANYONE, roomTheme},
    {"GET", "/cdn/getCDNInfoForCollectableImage/", ANYONE, collectableImage},
    {"GET", "/cdn/getCDNInfoForProfilePicImage/", ANYONE, profilePictureImage},
};

} // namespace

std::span<const Endpoint> coreEndpoints() {
    return rows;
}

} // namespace backend
