/*
 * Reads a player's referral record from JSON, tolerating null for everything but the user id,
 * since a player may have neither entered a code nor been invited.
 */
#include "app_core/account/UserReferralInfo.h"

#include "app_core/text/JsonMembers.h"

std::shared_ptr<UserReferralInfo> UserReferralInfo::createFromJsonObject(const rapidjson::Value& json) {
    auto info = std::make_shared<UserReferralInfo>();
    readMember(json, "userId", info->userId);
    readMemberOrNull(json, "referralCode", info->referralCode);
    readMemberOrNull(json, "referralCodeEntered", info->referralCodeEntered);
    readMemberOrNull(json, "referredBy", info->referredBy);
    readMemberOrNull(json, "numUsersReferred", info->numUsersReferred);
    return info;
}
