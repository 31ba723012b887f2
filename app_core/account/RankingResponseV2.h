#pragma once

#include "engine/core/JsonFwd.h"

#include <cstdint>
#include <map>
#include <memory>
#include <vector>

class Rankings;
class User;

// One ranking with the players in it. Lookups return null if there is no entry.
class RankingResponseV2 {
public:
    // Throws if a record is malformed or the value isn't an object.
    static std::shared_ptr<RankingResponseV2> createFromJsonObject(const rapidjson::Value& json);
    // Returns random data for viewing the ranking screens without a server.
    static std::shared_ptr<RankingResponseV2> createTestData();

    std::shared_ptr<Rankings> getRankings() const { return rankings; }
    std::shared_ptr<User> getUserDetails(int64_t userId) const;
    std::vector<std::shared_ptr<User>> getUserlist() const { return userList; }

    // Call this after changing the list, so that getUserDetails finds its entries. If several entries have the same id,
    // the last one is found.
    void createDerivedMaps();

    std::shared_ptr<Rankings> rankings;
    std::vector<std::shared_ptr<User>> userList;

private:
    std::map<int64_t, std::shared_ptr<User>> usersById;
};
