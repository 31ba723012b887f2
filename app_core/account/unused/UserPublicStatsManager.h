#pragma once

#include "app_core/account/unused/UserKeyValueDataCollection.h"
#include "app_core/http/RestAPIDataState.h"

// Caches the public statistics of players. Old ones stay available while new ones are being fetched. Main thread only.
// The game never uses it.
class UserPublicStatsManager {
public:
    static UserPublicStatsManager& getInstance();

    void initDataStateIfNeeded(int64_t userId);
    RestAPIDataState& getDataState(int64_t userId);
    void refreshStatsForUserIfNeeded(int64_t userId);
    void fetchUserStats(int64_t userId);
    void OnUserStatsFromServer(int64_t userId, const rapidjson::Document& document, bool success);
    // Null until the player's statistics have arrived.
    std::shared_ptr<UserKeyValueDataCollection> getUKVCollectionForUserId(int64_t userId) const;

private:
    UserPublicStatsManager() = default;

    std::map<int64_t, std::shared_ptr<UserKeyValueDataCollection>> collections;
    std::map<int64_t, RestAPIDataState> states;
};
