/*
 * Builds a player's friend and like counts from a JSON object, starting from a record whose
 * numbers are zero.
 */
#include "app_core/account/UserSocialStats.h"

#include "app_core/text/JsonMembers.h"

std::shared_ptr<UserSocialStats> UserSocialStats::createFromJsonObject(const rapidjson::Value& json) {
    auto stats = std::make_shared<UserSocialStats>();
    readMember(json, "userId", stats->userId);
    readMember(json, "numFriends", stats->numFriends);
    readMember(json, "numGameLikes", stats->numGameLikes);
    return stats;
}
