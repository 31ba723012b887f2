/*
 * Fills one period's results from JSON, member by member, and lets an error in any of them end the
 * whole read.
 */
#include "app_core/account/UserPeriodicStats.h"

#include "app_core/text/JsonMembers.h"

std::shared_ptr<UserPeriodicStats> UserPeriodicStats::createFromJsonObject(const rapidjson::Value& json) {
    auto stats = std::make_shared<UserPeriodicStats>();
    readMember(json, "userId", stats->userId);
    // Only the date goes through the reader that tolerates null.
    readMemberOrNull(json, "date", stats->date);
    readMember(json, "type", stats->type);
    readMember(json, "numMatches", stats->numMatches);
    readMember(json, "numWins", stats->numWins);
    readMember(json, "numLosses", stats->numLosses);
    readMember(json, "points", stats->points);
    return stats;
}
