#include "Classes/social/ClientSocialDataManager.h"

#include "Classes/ui/popups/ComingSoon.h"

// Friends are missing: there are none, and nothing is sent. Who asks a player to be one hears so.

ClientSocialDataManager& ClientSocialDataManager::getInstance() {
    static ClientSocialDataManager instance;
    return instance;
}

bool ClientSocialDataManager::shouldShowNotificationOnDashboard() const {
    return false;
}

bool ClientSocialDataManager::isFriendWithUserId(int64_t) const {
    return false;
}

bool ClientSocialDataManager::isFriendRequestAlreadySentToUser(int64_t) const {
    return false;
}

void ClientSocialDataManager::sendFriendRequest(int64_t) {
    sayComingSoon();
}

void ClientSocialDataManager::respondToFriendRequest(int64_t, bool) {}

void ClientSocialDataManager::unFriend(int64_t) {}

void ClientSocialDataManager::likeUserGame(const std::vector<int64_t>&) {}

void ClientSocialDataManager::incrementGameLikesInSocialStats(const std::vector<int64_t>&) {}
