#pragma once

#include "engine/core/JsonFwd.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

enum class EReferralRewardType : int32_t {
    // For one friend who came.
    SINGLE_INVITE = 0,
    // For so many of them.
    MILESTONE = 1,
};

// What the backend holds ready for a player who invited somebody, or has paid him.
class UserReferralReward {
public:
    using Rewards = std::vector<std::shared_ptr<UserReferralReward>>;

    // Throws when a member that is needed has the wrong type or the value is no object.
    static std::shared_ptr<UserReferralReward> createFromJsonObject(const rapidjson::Value& json);
    // Empty for a value that is no array.
    static Rewards createVectorFromJsonObject(const rapidjson::Value& json);

    // 0 unless it is paid in coins.
    int64_t getCoins() const;

    int64_t userReferralRewardId = 0;
    // The players on both sides.
    int64_t srcUserId = 0;
    int64_t dstUserId = 0;
    // The name of a currency; coins without one.
    std::string rewardCurrencyId;
    int64_t rewardAmount = 0;
    bool claimed = false;
    EReferralRewardType rewardType = EReferralRewardType::SINGLE_INVITE;
    // The milestone that it belongs to.
    int64_t numUsersReferred = 0;
};
