/*
 * Builds a ranking response from the server's JSON or from random test data, and answers lookups
 * by period and player. Both ways fill the lists first and then call createDerivedMaps, which
 * indexes them by user id and by user id plus period. The getters return null if nothing matches.
 */
#include "app_core/account/RankingResponse.h"

#include "app_core/account/RankingTestData.h"
#include "app_core/account/Rankings.h"
#include "app_core/account/User.h"
#include "app_core/account/UserPeriodicStats.h"
#include "app_core/text/JsonMembers.h"
#include "engine/core/Core.h"

namespace {

// Joins both parts into one map key: user 42 and period "DAILY" give "42_DAILY".
std::string statsKey(int64_t userId, const std::string& period) {
    return std::to_string(userId) + "_" + period;
}

template <typename Map, typename Key>
typename Map::mapped_type findOrNull(const Map& map, const Key& key) {
    const auto found = map.find(key);
    return found == map.end() ? nullptr : found->second;
}

} // namespace

std::shared_ptr<RankingResponse> RankingResponse::createFromJsonObject(const rapidjson::Value& json) {
    auto response = std::make_shared<RankingResponse>();
    // The member may be missing, which leaves the map empty, but if present it must be an object.
    if (const auto member = json.FindMember("rankingsMap"); member != json.MemberEnd()) {
        for (const auto& [period, rankings] : member->value.GetObject())
            response->rankingsMap[EScoreDurationType_fromString(period.GetString())] =
                Rankings::createFromJsonObject(rankings);
    }
    readRecords(json, "userList", response->userList);
    readRecords(json, "userStatsList", response->userStatsList);
    // Must follow the reading of both lists, since later additions to them wouldn't be indexed.
    response->createDerivedMaps();
    return response;
}

std::shared_ptr<RankingResponse> RankingResponse::createTestData() {
    auto response = std::make_shared<RankingResponse>();
    for (const EScoreDurationType duration : {EScoreDurationType::DAILY, EScoreDurationType::WEEKLY})
        response->rankingsMap[duration] = makeTestRankings(duration);
    response->userList = makeTestPlayers();
    for (int64_t id = 0; id < testPlayerCount; ++id) {
        auto stats = std::make_shared<UserPeriodicStats>();
        // The counts below are drawn independently, so wins and losses needn't add up to the
        // matches.
        stats->userId = id;
        stats->numMatches = engine::random31() % 20;
        stats->numWins = engine::random31() % 20;
        stats->numLosses = engine::random31() % 20;
        stats->points = engine::random31() % 10;
        response->userStatsList.push_back(std::move(stats));
    }
    response->createDerivedMaps();
    return response;
}

// If a list holds two entries with the same key, the later one replaces the earlier one in the
// map.
void RankingResponse::createDerivedMaps() {
    for (const auto& user : userList)
        usersById[user->userId] = user;
    for (const auto& stats : userStatsList)
        statsByUserAndPeriod[statsKey(stats->userId, stats->type)] = stats;
}

std::shared_ptr<Rankings> RankingResponse::getRankings(EScoreDurationType duration) const {
    return findOrNull(rankingsMap, duration);
}

std::shared_ptr<User> RankingResponse::getUserDetails(int64_t userId) const {
    return findOrNull(usersById, userId);
}

std::shared_ptr<UserPeriodicStats> RankingResponse::getUserPeriodicStats(int64_t userId,
                                                                         EScoreDurationType duration) const {
    // Finds a record only if its type is spelled exactly as EScoreDurationType_toString spells the
    // period.
    return findOrNull(statsByUserAndPeriod, statsKey(userId, EScoreDurationType_toString(duration)));
}
