#pragma once

#include "engine/core/JsonFwd.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

enum class EReferralRewardType : int32_t {
    // For one friend who joined.
    SINGLE_INVITE = 0,
    // For reaching a certain number of friends.
    MILESTONE = 1,
};

// A reward for inviting friends, which the backend offers or has already paid.
class UserReferralReward {
public:
    using Rewards = std::vector<std::shared_ptr<UserReferralReward>>;

    // Throws if a required member has the wrong type or the value isn't an object.
    static std::shared_ptr<UserReferralReward> createFromJsonObject(const rapidjson::Value& json);
    // Returns an empty list if the value isn't an array.
    static Rewards createVectorFromJsonObject(const rapidjson::Value& json);

    // Returns 0 if the reward isn't paid in coins.
    int64_t getCoins() const;

    int64_t userReferralRewardId = 0;
    // The invited player.
    int64_t srcUserId = 0;
    // The player who invited them.
    int64_t dstUserId = 0;
    // The name of a currency. Empty means coins.
    std::string rewardCurrencyId;
    int64_t rewardAmount = 0;
    bool claimed = false;
    EReferralRewardType rewardType = EReferralRewardType::SINGLE_INVITE;
    // The number of friends that a milestone requires.
    int64_t numUsersReferred = 0;
};
