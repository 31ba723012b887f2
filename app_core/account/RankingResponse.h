#pragma once

#include "app_core/account/EScoreDurationType.h"
#include "engine/core/JsonFwd.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

class Rankings;
class User;
class UserPeriodicStats;

// The rankings of several periods, with the players in them. Lookups return null if there is no entry.
class RankingResponse {
public:
    // Throws if a record is malformed or the value isn't an object.
    static std::shared_ptr<RankingResponse> createFromJsonObject(const rapidjson::Value& json);
    // Returns random data for viewing the ranking screens without a server.
    static std::shared_ptr<RankingResponse> createTestData();

    std::shared_ptr<Rankings> getRankings(EScoreDurationType duration) const;
    std::shared_ptr<User> getUserDetails(int64_t userId) const;
    std::shared_ptr<UserPeriodicStats> getUserPeriodicStats(int64_t userId, EScoreDurationType duration) const;

    std::map<EScoreDurationType, std::shared_ptr<Rankings>> getRankingsMap() const { return rankingsMap; }
    std::vector<std::shared_ptr<User>> getUserlist() const { return userList; }
    std::vector<std::shared_ptr<UserPeriodicStats>> getUserstatslist() const { return userStatsList; }

    // Call this after changing the lists, so that the lookups find their entries. If several entries have the same key,
    // the last one is found.
    void createDerivedMaps();

    std::map<EScoreDurationType, std::shared_ptr<Rankings>> rankingsMap;
    std::vector<std::shared_ptr<User>> userList;
    std::vector<std::shared_ptr<UserPeriodicStats>> userStatsList;

private:
    std::map<int64_t, std::shared_ptr<User>> usersById;
    // Keyed by user id and period, such as "42_DAILY".
    std::map<std::string, std::shared_ptr<UserPeriodicStats>> statsByUserAndPeriod;
};
