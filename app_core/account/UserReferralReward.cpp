/*
 * Reads referral rewards from JSON, singly or as a list, and tells how many coins one is worth.
 * The list version passes each element to the single version, so one malformed element throws and
 * no list is returned.
 */
#include "app_core/account/UserReferralReward.h"

#include "app_core/text/JsonMembers.h"
#include "app_core/text/ZvJsonUtils.h"
#include "app_core/wallet/ECurrency.h"

std::shared_ptr<UserReferralReward> UserReferralReward::createFromJsonObject(const rapidjson::Value& json) {
    auto reward = std::make_shared<UserReferralReward>();
    readMember(json, "userReferralRewardId", reward->userReferralRewardId);
    readMember(json, "srcUserId", reward->srcUserId);
    readMember(json, "dstUserId", reward->dstUserId);
    readMemberOrNull(json, "rewardCurrencyId", reward->rewardCurrencyId);
    readMember(json, "rewardAmount", reward->rewardAmount);
    ZvJsonUtils::extractBoolFromJson(json, reward->claimed, "claimed");
    // The extractor fills an int32_t, so the enum takes a detour through one. It starts from the
    // default: without the member it stays 0, SINGLE_INVITE, and 1 becomes MILESTONE.
    auto type = static_cast<int32_t>(reward->rewardType);
    ZvJsonUtils::extractInt32FromJson(json, type, "rewardType");
    reward->rewardType = EReferralRewardType{type};
    ZvJsonUtils::extractInt64FromJson(json, reward->numUsersReferred, "numUsersReferred");
    return reward;
}

UserReferralReward::Rewards UserReferralReward::createVectorFromJsonObject(const rapidjson::Value& json) {
    Rewards rewards;
    if (json.IsArray())
        for (const rapidjson::Value& element : json.GetArray())
            rewards.push_back(createFromJsonObject(element));
    return rewards;
}

int64_t UserReferralReward::getCoins() const {
    return ECurrency_fromString(rewardCurrencyId) == ECurrency::COIN ? rewardAmount : 0;
}
