#pragma once

#include "app_core/account/UserFullProfileInfoResponse.h"
#include "app_core/collectables/ECollectableTypeV2.h"
#include "app_core/http/RestAPIDataState.h"

#include <map>
#include <memory>
#include <vector>

// Caches the profiles of players, including the local one: balances, friends, likes and items. Call checkAndRefreshData
// first. If the state is ready, read the profile; otherwise wait for SignalManager::onRestServerDataChange with data
// type USER_FULL_PROFILE and check again. Main thread only.
class UserFullProfileDataManager {
public:
    static UserFullProfileDataManager& getInstance();

    void checkAndRefreshData(int64_t userId);
    // Returns true if there is a player whose profile couldn't be fetched at the last attempt.
    bool hasFailed() const;
    void refreshFailed();
    // Null if this player's profile was never requested.
    std::shared_ptr<RestAPIDataState> getDataState(int64_t userId) const;
    // Null until the player's profile has arrived. The old profile stays available during a refresh, and if the refresh
    // fails.
    std::shared_ptr<UserFullProfileInfoResponse> getUserFullProfile(int64_t userId) const;

    // These return 0, null or an empty list until the player's profile has arrived.
    int64_t getNumLikes(int64_t userId) const;
    int64_t getNumFriends(int64_t userId) const;
    std::shared_ptr<UserCurrency> getUserCurrency(int64_t userId, ECurrency currency) const;
    std::vector<int32_t> getUserCollectableIDs(int64_t userId, ECollectableTypeV2 type) const;

    // Stores a profile under the user id that it contains. Returns false if it contains none.
    bool setUserFullProfile(const std::shared_ptr<UserFullProfileInfoResponse>& profile);
    void initDataStateIfRequired(int64_t userId);
    void fetchUserFullProfileData(int64_t userId);
    void onUserFullProfileFromServer(const rapidjson::Document& document, bool success, int64_t userId);

private:
    UserFullProfileDataManager() = default;

    std::map<int64_t, std::shared_ptr<UserFullProfileInfoResponse>> profiles;
    std::map<int64_t, std::shared_ptr<RestAPIDataState>> states;
};
