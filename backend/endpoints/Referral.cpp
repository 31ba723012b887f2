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
// The beginning of a milestone's key. The number of friends follows.
constexpr const char* milestone = "milestone ";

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

// Returns the player's phones that share invited friends with this one, since the data of one was restored on the
// other, or that of a third phone on both. Starts with the one on which they played last.
std::vector<int64_t> phonesSharingGuests(const Call& call, int64_t player) {
    // Returns the ids of the phone, of those whose data was restored there, and of the invited friends.
    const auto relatedTo = [&](int64_t phone) {
        std::set<std::string> ids{std::to_string(phone)};
        for (const char* kind : {"restored", guests})
            for (const Records::Record& record : call.records.all(phone, kind))
                ids.insert(record.key);
        return ids;
    };
    const std::set<std::string> known = relatedTo(player);
    std::vector<int64_t> phones = call.players.accountsOf(player);
    std::erase_if(phones, [&](int64_t phone) {
        return std::ranges::none_of(relatedTo(phone), [&](const std::string& id) { return known.contains(id); });
    });
    return phones;
}

// Returns the account that gets the reward. The inviter may have sent the code from another phone than the one that
// they use now. They may also have deleted the account there.
int64_t inviterWithCode(const Call& call, const std::string& code) {
    const int64_t inviter = Utils::decodeHashedUserID(code);
    return call.players.isKnown(inviter) ? phonesSharingGuests(call, inviter).front()
                                         : call.players.accountsOf(inviter).front();
}

std::string asClaimed(std::string reward) {
    if (const size_t state = reward.rfind("false"); state != std::string::npos)
        reward.replace(state, std::strlen("false"), "true");
    return reward;
}

// Adds the rewards for the milestones that the player has reached, unless they got them on a phone with the same
// friends. Those phones get claimed copies, so that they still know of the reward if this one is deleted or given away.
void addMilestones(const Call& call) {
    const int64_t player = call.player();
    const std::vector<Records::Record> invited = call.records.all(player, guests);
    const std::vector<int64_t> phones = phonesSharingGuests(call, player);
    const Amounts amounts(call.content);
    for (int64_t count = 1; count <= std::ssize(invited); ++count) {
        const int64_t chips = amounts.forFriends(count);
        const std::string key = milestone + std::to_string(count);
        const auto hasReward = [&](int64_t phone) { return !call.records.get(phone, rewards, key).empty(); };
        if (chips == 0 || hasReward(player))
            continue;
        const std::string reward =
            rewardText(Utils::stringToInt64(invited.back().key), player, chips, MILESTONE, count);
        const bool isNew = std::ranges::none_of(phones, hasReward);
        for (const int64_t phone : phones)
            if (!hasReward(phone))
                call.records.keep(phone, rewards, key, isNew && phone == player ? reward : asClaimed(reward));
    }
}

Reply enterCode(const Call& call) {
    const std::string code = call.text("referralCode");
    const int64_t inviter = inviterWithCode(call, code);
    std::string verdict = verdictOn(call, code, inviter);
    if (verdict.empty()) {
        const std::string guest = std::to_string(call.player());
        // Never replace a reward, since the inviter may have claimed it already.
        if (call.records.get(inviter, guests, guest).empty())
            call.records.keep(
                inviter, rewards, guest,
                rewardText(call.player(), inviter, Amounts(call.content).forOneFriend(), SINGLE_INVITE, 0));
        for (const int64_t phone : phonesSharingGuests(call, inviter))
            call.records.keep(phone, guests, guest, "1");
        call.records.keep(call.player(), referral, enteredCode, jsonText(code));
        verdict = "NONE";
    }
    return {200, fmt::format(R"({{"referralReward":null,"error":"{}"}})", verdict)};
}

// Returns all of the player's rewards, including those that have already been paid.
Reply listRewards(const Call& call) {
    addMilestones(call);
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
        call.records.keep(call.player(), rewards, record.key, asClaimed(record.json));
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
    {"GET", "/referral/users/{player}/getAndClaimReferralReward", PLAYER, inOneWrite<listRewards>},
    {"GET", "/referral/users/{player}/claimReferralReward", PLAYER, inOneWrite<claimOne>},
    {"GET", "/referral/users/{player}/claimAllSingleReferRewards", PLAYER, inOneWrite<claimAllSingle>},
};

} // namespace

void takeOverInvitations(const Call& call, int64_t oldAccount) {
    for (const auto& [id, guest, state] : call.records.all(oldAccount, guests))
        call.records.keep(call.caller, guests, guest, state);
    for (const auto& [id, key, reward] : call.records.all(oldAccount, rewards)) {
        if (!call.records.get(call.caller, rewards, key).empty())
            continue;
        call.records.keep(call.caller, rewards, key, reward);
        call.records.keep(oldAccount, rewards, key, asClaimed(reward));
    }
}

std::span<const Endpoint> referralEndpoints() {
    return rows;
}

} // namespace backend
