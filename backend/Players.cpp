#include "backend/Players.h"

#include "app_core/settings/Editions.h"
#include "app_core/text/JsonText.h"
#include "app_core/text/Utils.h"
#include "backend/Content.h"
#include "backend/endpoints/Endpoints.h"

#include <fmt/format.h>
#include <rapidjson/pointer.h>

namespace backend {

namespace {

// The first user id of the bots at the tables, and the first number in the names of guests, which differs in the Teen
// Patti edition. The app creates its guests after the bots in bots.json, and these numbers must match them.
constexpr int64_t firstBot = 3500000;
constexpr int64_t firstGuestNumber = 66101;
constexpr int64_t firstTeenPattiNumber = 2;

} // namespace

struct Players::Company {
    explicit Company(const Content& content) : edition(content.runningEdition()) {
        players.Parse(content.json("players.json").value_or("{}"));
        bots.Parse(content.json("bots.json").value_or(R"({"botdetails":[]})"));
    }

    // Returns null if the player isn't simulated. Each bot always has the data of the same simulated player.
    const rapidjson::Value* find(int64_t player) const {
        if (player >= firstBot && players.MemberCount() > 0) {
            const auto count = static_cast<int64_t>(players.MemberCount());
            const auto at = [&](int64_t index) {
                return &(players.MemberBegin() + static_cast<ptrdiff_t>(index % count))->value;
            };
            const int64_t bot = player - firstBot;
            int64_t index = bot;
            while (index + 1 < bot + count && !fits(bot, *at(index)))
                ++index;
            return at(index);
        }
        const auto found = players.FindMember(std::to_string(player));
        return found == players.MemberEnd() ? nullptr : &found->value;
    }

    // Returns whether the player's character fits the bot, since their pictures both show a man or both a woman.
    // Pictures of women have even numbers.
    bool fits(int64_t bot, const rapidjson::Value& player) const {
        const auto* own = rapidjson::Pointer("/botdetails/" + std::to_string(bot) + "/picture").Get(bots);
        const auto* other = rapidjson::Pointer("/profile/profilePicId2").Get(player);
        return !own || !own->IsInt64() || !other || !other->IsInt64() || own->GetInt64() % 2 == other->GetInt64() % 2;
    }

    // Returns a value of a bot's profile as JSON. Bots have the name and the picture that players see at the tables,
    // but the pictures of guests are random there.
    std::string botProfile(int64_t player, const std::string& key, const rapidjson::Value& value) const {
        const rapidjson::Value& named = bots["botdetails"];
        const int64_t guest = player - firstBot - named.Size();
        if (guest < 0) {
            const rapidjson::Value& bot = named[static_cast<rapidjson::SizeType>(player - firstBot)];
            const auto own = bot.FindMember(key == "profilePicId2" ? "picture" : key.c_str());
            return toJsonText(own == bot.MemberEnd() ? value : own->value);
        }
        if (key != "name")
            return toJsonText(value);
        return jsonText(edition == Editions::teenPatti ? "BOT-" + std::to_string(guest + firstTeenPattiNumber)
                                                       : "Guest" + std::to_string(guest + firstGuestNumber));
    }

    int32_t edition;
    rapidjson::Document players;
    rapidjson::Document bots;
};

Players::Players(const Records& kept, const Content& published) : records(kept), content(published) {}

Players::~Players() = default;

const Players::Company& Players::company() const {
    if (!read)
        read = std::make_unique<Company>(content);
    return *read;
}

bool Players::isKnown(int64_t player) const {
    return !records.deviceOf(player).empty() || company().find(player);
}

bool Players::hasName(int64_t player) const {
    return !get(player, "profile", "name").empty();
}

std::string Players::ownerOf(int64_t player) const {
    return records.deviceOf(player).empty() ? records.get(-player, "deletedAccount", "owner")
                                            : records.get(player, "social", "owner");
}

std::vector<int64_t> Players::accountsOf(int64_t player) const {
    const std::string owner = ownerOf(player);
    std::vector<int64_t> accounts;
    if (!owner.empty())
        accounts = records.playersWith("social", "owner", owner);
    if (accounts.empty())
        return {player};
    std::ranges::sort(accounts, std::greater(), [this](int64_t account) {
        return std::pair(Utils::stringToInt64(records.get(account, "social", "signedIn")), account);
    });
    return accounts;
}

std::vector<int64_t> Players::madeUp() const {
    std::vector<int64_t> ids;
    for (const auto& [id, player] : company().players.GetObject())
        ids.push_back(Utils::stringToInt64(id.GetString()));
    return ids;
}

int64_t Players::tournamentsPerDay(int64_t player) const {
    const rapidjson::Value* madeUp = company().find(player);
    if (!madeUp || !madeUp->HasMember("profile") || !(*madeUp)["profile"].HasMember("tournaments"))
        return 0;
    return (*madeUp)["profile"]["tournaments"].GetInt64();
}

std::vector<Records::Record> Players::all(int64_t player, const std::string& kind) const {
    std::vector<Records::Record> found = records.all(player, kind);
    const rapidjson::Value* madeUp = records.deviceOf(player).empty() ? company().find(player) : nullptr;
    const auto kinds = madeUp ? madeUp->FindMember(kind) : rapidjson::Value::ConstMemberIterator();
    if (!madeUp || kinds == madeUp->MemberEnd() || !kinds->value.IsObject())
        return found;
    for (const auto& [name, value] : kinds->value.GetObject()) {
        const std::string key = name.GetString();
        if (std::ranges::find(found, key, &Records::Record::key) != found.end())
            continue;
        const bool isBotProfile = player >= firstBot && kind == "profile";
        found.push_back(
            {std::ssize(found) + 1, key, isBotProfile ? company().botProfile(player, key, value) : toJsonText(value)});
    }
    return found;
}

std::string Players::get(int64_t player, const std::string& kind, const std::string& key,
                         const std::string& fallback) const {
    for (const Records::Record& record : all(player, kind))
        if (record.key == key)
            return record.json;
    return fallback;
}

// Never add the device's identifier to this text, since it's the player's password.
std::string Players::user(int64_t player) const {
    // The game shows the social account's picture if it gets the id, even if the player has chosen another one.
    const bool showsSocialPicture = get(player, "profile", "useFacebookIdInProfilePic") == "1";
    return fmt::format(R"({{"userId":{},"facebookId":{},"name":{},"profilePicId":{},"profilePicId2":{}}})", player,
                       showsSocialPicture ? get(player, "profile", "facebookId", R"("")") : R"("")",
                       get(player, "profile", "name", R"("")"), get(player, "profile", "profilePicId", "3"),
                       get(player, "profile", "profilePicId2", "-1"));
}

} // namespace backend
