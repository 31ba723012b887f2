#pragma once

#include <cstdint>
#include <vector>

// The player's friends, their requests and likes. Main thread only.
class ClientSocialDataManager {
public:
    static ClientSocialDataManager& getInstance();

    bool shouldShowNotificationOnDashboard() const;
    void sendFriendRequest(int64_t userId);
    // Players whose play he liked.
    void likeUserGame(const std::vector<int64_t>& userIds);
    void incrementGameLikesInSocialStats(const std::vector<int64_t>& userIds);
};
