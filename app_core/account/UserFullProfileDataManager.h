#pragma once

#include "app_core/account/UserFullProfileInfoResponse.h"
#include "app_core/collectables/ECollectableTypeV2.h"
#include "app_core/http/RestAPIDataState.h"

#include <map>
#include <memory>
#include <vector>

// The last known profile of every player that somebody asked about, the local one included: balances, friends, likes,
// items. Ask for a refresh, read when the state says ready, else wait for the signal of data type 24 and look again.
// Main thread only.
class UserFullProfileDataManager {
public:
    static UserFullProfileDataManager& getInstance();

    void checkAndRefreshData(int64_t userId);
    // Null when nobody asked about the player yet.
    std::shared_ptr<RestAPIDataState> getDataState(int64_t userId) const;
    // Null without a profile. The old one stays while a refresh runs and after it failed.
    std::shared_ptr<UserFullProfileInfoResponse> getUserFullProfile(int64_t userId) const;

    // 0, null or none without a profile.
    int64_t getNumLikes(int64_t userId) const;
    int64_t getNumFriends(int64_t userId) const;
    std::shared_ptr<UserCurrency> getUserCurrency(int64_t userId, ECurrency currency) const;
    std::vector<int32_t> getUserCollectableIDs(int64_t userId, ECollectableTypeV2 type) const;

    // Files the profile under its own user's id; false when it has none.
    bool setUserFullProfile(const std::shared_ptr<UserFullProfileInfoResponse>& profile);
    void initDataStateIfRequired(int64_t userId);
    void fetchUserFullProfileData(int64_t userId);
    void onUserFullProfileFromServer(const rapidjson::Document& document, bool success, int64_t userId);

private:
    UserFullProfileDataManager() = default;

    std::map<int64_t, std::shared_ptr<UserFullProfileInfoResponse>> profiles;
    std::map<int64_t, std::shared_ptr<RestAPIDataState>> states;
};
