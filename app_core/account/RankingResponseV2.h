#pragma once

#include "engine/core/JsonFwd.h"

#include <cstdint>
#include <map>
#include <memory>
#include <vector>

class Rankings;
class User;

// One leaderboard with the players in it. Null for what is not there.
class RankingResponseV2 {
public:
    // Throws when a record in it is malformed or the value is no object.
    static std::shared_ptr<RankingResponseV2> createFromJsonObject(const rapidjson::Value& json);
    // For a look at the screens without a server.
    static std::shared_ptr<RankingResponseV2> createTestData();

    std::shared_ptr<Rankings> getRankings() const { return rankings; }
    std::shared_ptr<User> getUserDetails(int64_t userId) const;
    std::vector<std::shared_ptr<User>> getUserlist() const { return userList; }

    // Lets getUserDetails find what the list holds; a later entry wins.
    void createDerivedMaps();

    std::shared_ptr<Rankings> rankings;
    std::vector<std::shared_ptr<User>> userList;

private:
    std::map<int64_t, std::shared_ptr<User>> usersById;
};
