#include "app_core/text/Utils.h"
#include "backend/Content.h"
#include "backend/Players.h"
#include "backend/Records.h"
#include "backend/endpoints/Endpoints.h"
#include "engine/core/Json.h"

#include <fmt/format.h>

namespace backend {

namespace {

using enum EWho;

// Kinds and keys of the records about invitations. The friend's code that a player entered has the kind `referral` and
// the key `enteredCode`. The friends who entered the player's own code have the kind `guests`.
constexpr const char* referral = "referral";
constexpr const char* enteredCode = "enteredCode";
constexpr const char* guests = "referredUser";
// Kind of the records with a player's rewards: one for each invited friend and for each milestone, such as the fifth
// friend. The game receives their JSON texts, with the record's id added.
constexpr const char* rewards = "referralReward";

enum ERewardType : int { SINGLE_INVITE = 0, MILESTONE = 1 };

// The rewards, read from the configuration that the game shows to players.
struct Amounts {
    explicit Amounts(const Content& content) { text.Parse(content.json("features/REFERRAL.json").value_or("{}")); }

    int64_t forOneFriend() const { return text["numberConfigMap"]["referralRewardForSingleUserInvite"].GetInt64(); }
    // Returns the reward for inviting this number of friends, or 0 if the number isn't a milestone.
    int64_t forFriends(int64_t count) const {
        const rapidjson::Value& counts = text["numberConfigList2"];
        const rapidjson::Value& chips = text["numberConfigList1"];
        for (rapidjson::SizeType i = 0; i < std::min(counts.Size(), chips.Size()); ++i)
            if (counts[i].GetInt64() == count)
                return chips[i].GetInt64();
        return 0;
    }

    rapidjson::Document text;
};

std::string rewardText(int64_t guest, int64_t inviter, int64_t chips, ERewardType type, int64_t count) {
    return fmt::format(R"({{"srcUserId":{},"dstUserId":{},"rewardCurrencyId":"COIN","rewardAmount":{},)"
                       R"("rewardType":{},"numUsersReferred":{},"claimed":false}})",
                       guest, inviter, chips, static_cast<int>(type), count);
}

Reply referralInfo(const Call& call) {
    const std::string entered = call.records.get(call.player(), referral, enteredCode, R"("")");
    const int64_t inviter = Utils::decodeHashedUserID(entered.substr(1, entered.size() - 2));
    return {200, fmt::format(R"({{"userId":{},"referralCode":"{}","referralCodeEntered":{},"referredBy":{},)"
                             R"("numUsersReferred":{}}})",
                             call.player(), Utils::hashUserID(call.player()), entered, inviter,
                             call.records.all(call.player(), guests).size())};
}

// Returns the error for the response, or an empty string if the code is valid and the player hasn't entered one before,
// on any of their phones. If they have entered the same code before on this one, the error is "NONE" again: the first
// response may have been lost, and the game pays the chips only with it.
std::string verdictOn(const Call& call, const std::string& code, int64_t inviter) {
    if (call.records.get(call.player(), referral, enteredCode) == jsonText(code))
        return "NONE";
    const std::vector<int64_t> own = call.players.accountsOf(call.player());
    const auto hasEntered = [&](int64_t account) { return !call.records.get(account, referral, enteredCode).empty(); };
    if (std::ranges::any_of(own, hasEntered))
        return "ALREADY_ENTERED_ANOTHER_CODE";
    return call.players.isKnown(inviter) && std::ranges::find(own, inviter) == own.end() ? "" : "WRONG_CODE";
}

// Returns the account that gets the reward. The inviter may have sent the code from an old phone, and play on a newer
// one to which they have moved. They may also have deleted the old account.
int64_t inviterWithCode(const Call& call, const std::string& code) {
    const int64_t inviter = Utils::decodeHashedUserID(code);
    const std::vector<int64_t> accounts = call.players.accountsOf(inviter);
    const bool isDeleted = !call.players.isKnown(inviter);
    return *std::ranges::find_if(accounts, [&](int64_t account) {
        return isDeleted || account == inviter ||
               !call.records.get(account, "restored", std::to_string(inviter)).empty();
    });
}

// Returns whether the player already has a reward, here or on another phone with some of the same invited friends. Such
// phones took these over from each other, or from the same third one.
bool isRewarded(const Call& call, int64_t player, const std::string& key) {
    std::vector<std::string> sources{std::to_string(player)};
    for (const Records::Record& restored : call.records.all(player, "restored"))
        sources.push_back(restored.key);
    return std::ranges::any_of(call.players.accountsOf(player), [&](int64_t account) {
        const auto isSource = [&](const std::string& source) {
            return source == std::to_string(account) || !call.records.get(account, "restored", source).empty();
        };
        return !call.records.get(account, rewards, key).empty() && std::ranges::any_of(sources, isSource);
    });
}

Reply enterCode(const Call& call) {
    const std::string code = call.text("referralCode");
    const int64_t inviter = inviterWithCode(call, code);
    std::string verdict = verdictOn(call, code, inviter);
    if (verdict.empty()) {
        // Never replace a reward, since the inviter may have claimed it already.
        const auto reward = [&](const std::string& key, const std::string& text) {
            if (!isRewarded(call, inviter, key))
                call.records.keep(inviter, rewards, key, text);
        };
        const Amounts amounts(call.content);
        const std::string guest = std::to_string(call.player());
        call.records.keep(inviter, guests, guest, "1");
        reward(guest, rewardText(call.player(), inviter, amounts.forOneFriend(), SINGLE_INVITE, 0));
        const auto count = static_cast<int64_t>(call.records.all(inviter, guests).size());
        if (const int64_t chips = amounts.forFriends(count))
            reward(fmt::format("milestone {}", count), rewardText(call.player(), inviter, chips, MILESTONE, count));
        call.records.keep(call.player(), referral, enteredCode, jsonText(code));
        verdict = "NONE";
    }
    return {200, fmt::format(R"({{"referralReward":null,"error":"{}"}})", verdict)};
}

// Returns all of the player's rewards, including those that have already been paid.
Reply listRewards(const Call& call) {
    const std::vector<Records::Record> held = call.records.all(call.player(), rewards);
    std::vector<std::string> found;
    found.reserve(held.size());
    for (const Records::Record& record : held)
        found.push_back(fmt::format(R"({{"userReferralRewardId":{},{})", record.id, record.json.substr(1)));
    return {200, jsonArray(found)};
}

// Marks all unclaimed rewards for which fits() returns true as claimed. Returns them as a list of prizes, which the
// game then pays. Rewards that were claimed earlier aren't in it.
template <typename Fits>
Reply claim(const Call& call, Fits&& fits) {
    std::vector<std::string> paid;
    for (const Records::Record& record : call.records.all(call.player(), rewards)) {
        rapidjson::Document reward;
        reward.Parse(record.json);
        if (reward["claimed"].GetBool() || !fits(record, reward))
            continue;
        std::string claimed = record.json;
        claimed.replace(claimed.rfind("false"), std::strlen("false"), "true");
        call.records.keep(call.player(), rewards, record.key, claimed);
        paid.push_back(fmt::format(R"({{"type":0,"prizeID":0,"amount":{}}})", reward["rewardAmount"].GetInt64()));
    }
    return {200, jsonArray(paid)};
}

Reply claimOne(const Call& call) {
    return claim(call, [id = call.number("userReferralRewardId")](const Records::Record& record, const auto&) {
        return record.id == id;
    });
}

Reply claimAllSingle(const Call& call) {
    return claim(call, [](const Records::Record&, const rapidjson::Document& reward) {
        return reward["rewardType"].GetInt() == SINGLE_INVITE;
    });
}

constexpr Endpoint rows[] = {
    {"GET", "/referral/users/{player}/createOrGetReferralInfo", PLAYER, referralInfo},
    {"GET", "/referral/users/{player}/onReferralCodeEntered", PLAYER, inOneWrite<enterCode>},
    {"GET", "/referral/users/{player}/getAndClaimReferralReward", PLAYER, listRewards},
    {"GET", "/referral/users/{player}/claimReferralReward", PLAYER, inOneWrite<claimOne>},
    {"GET", "/referral/users/{player}/claimAllSingleReferRewards", PLAYER, inOneWrite<claimAllSingle>},
};

} // namespace

std::span<const Endpoint> referralEndpoints() {
    return rows;
}

} // namespace backend
