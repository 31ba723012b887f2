#pragma once

#include "engine/core/JsonFwd.h"

#include <cstdint>
#include <memory>
#include <string>

// The user who invited the player, and how many friends joined with the player's own code.
class UserReferralInfo {
public:
    // Throws if a member has the wrong type or the value isn't an object.
    static std::shared_ptr<UserReferralInfo> createFromJsonObject(const rapidjson::Value& json);

    int64_t userId = -1;
    std::string referralCode;
    std::string referralCodeEntered;
    int64_t referredBy = -1;
    int64_t numUsersReferred = 0;
};
