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

// The rankings of several periods at once, with the players in them. Look-ups give null for what is not there.
class RankingResponse {
public:
    // Throws when a record in it is malformed or the value is no object.
    static std::shared_ptr<RankingResponse> createFromJsonObject(const rapidjson::Value& json);
    // For a look at the screens without a server.
    static std::shared_ptr<RankingResponse> createTestData();

    std::shared_ptr<Rankings> getRankings(EScoreDurationType duration) const;
    std::shared_ptr<User> getUserDetails(int64_t userId) const;
    std::shared_ptr<UserPeriodicStats> getUserPeriodicStats(int64_t userId, EScoreDurationType duration) const;

    std::map<EScoreDurationType, std::shared_ptr<Rankings>> getRankingsMap() const { return rankingsMap; }
    std::vector<std::shared_ptr<User>> getUserlist() const { return userList; }
    std::vector<std::shared_ptr<UserPeriodicStats>> getUserstatslist() const { return userStatsList; }

    // Lets the look-ups find what the lists hold; a later entry wins.
    void createDerivedMaps();

    std::map<EScoreDurationType, std::shared_ptr<Rankings>> rankingsMap;
    std::vector<std::shared_ptr<User>> userList;
    std::vector<std::shared_ptr<UserPeriodicStats>> userStatsList;

private:
    std::map<int64_t, std::shared_ptr<User>> usersById;
    // By id and period: "42_DAILY".
    std::map<std::string, std::shared_ptr<UserPeriodicStats>> statsByUserAndPeriod;
};
