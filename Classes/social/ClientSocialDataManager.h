#pragma once

#include "app_core/RestAPIDataState.h"

#include <cstdint>
#include <vector>

// The player's friends, their requests and likes. Main thread only.
class ClientSocialDataManager {
public:
    static ClientSocialDataManager& getInstance();

    bool shouldShowNotificationOnDashboard() const;
    bool isFriendWithUserId(int64_t userId) const;
    bool isFriendRequestAlreadySentToUser(int64_t userId) const;
    void sendFriendRequest(int64_t userId);
    void respondToFriendRequest(int64_t userId, bool accept);
    void unFriend(int64_t userId);
    // Players whose play he liked.
    void likeUserGame(const std::vector<int64_t>& userIds);
    void incrementGameLikesInSocialStats(const std::vector<int64_t>& userIds);

    // A table that hears of a request or an answer marks them stale.
    RestAPIDataState friendListState{RestAPIDataState::FRIENDS, 20000};
    RestAPIDataState friendRequestListState{RestAPIDataState::FRIEND_REQUESTS, 20000};
};
