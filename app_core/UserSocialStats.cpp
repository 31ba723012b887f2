/*
 * Builds a social statistics record by reading three JSON members into a new object, and returns
 * it without judging the values.
 */
#include "app_core/UserSocialStats.h"

#include "app_core/JsonMembers.h"

std::shared_ptr<UserSocialStats> UserSocialStats::createFromJsonObject(const rapidjson::Value& json) {
    auto stats = std::make_shared<UserSocialStats>();
    readMember(json, "userId", stats->userId);
    readMember(json, "numFriends", stats->numFriends);
    readMember(json, "numGameLikes", stats->numGameLikes);
    return stats;
}
