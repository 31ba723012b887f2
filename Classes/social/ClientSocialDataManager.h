#pragma once

#include "app_core/http/RestAPIDataState.h"
#include "engine/core/JsonFwd.h"

#include <atomic>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

class User;
class UserConnectionStatus;
class UserSocialStats;

// The player's friends, their requests and likes. Screens ask for a refresh, and draw anew when
// SignalManager::onRestServerDataChange names one of the states. A list stays as it was until a newer one has come,
// also when that fails. Main thread only.
class ClientSocialDataManager {
public:
    using Users = std::vector<std::shared_ptr<User>>;
    using Ids = std::vector<int64_t>;
    using Document = rapidjson::Document;

    static ClientSocialDataManager& getInstance();

    // What is known. Null for what is not.
    const Users& getFriendList() const { return friendList; }
    const Users& getFriendRequestList() const { return friendRequestList; }
    const Users& getFollowerList() const { return followerList; }
    const Users& getFollowedByUserList() const { return followedByUserList; }
    std::shared_ptr<UserConnectionStatus> getUserConnectionStatusForUser(int64_t userId) const;
    std::shared_ptr<UserSocialStats> getUserSocialStats(int64_t userId) const;
    // By the text that was searched.
    std::shared_ptr<User> getUserByUserIDForSearchedUsers(const std::string& hashedId) const;
    bool isFriendWithUserId(int64_t userId) const;
    // Lately, and he has not become a friend since.
    bool isFriendRequestAlreadySentToUser(int64_t userId) const;
    bool shouldShowNotificationOnRequestTab() const;
    bool shouldShowNotificationOnDashboard() const;

    // Fetching what is out of date.
    void refreshFriendListIfNeeded();
    // Both in any case, since a request had its answer. What follows the friends, which may be null, does so also when
    // the call fails.
    void fetchFriendsAndRequests(std::function<void()> then);
    void refreshFriendRequestListIfNeeded();
    void refreshFollowerListIfNeeded();
    void refreshFollowedByUserIfNeeded();
    // Where the friends play.
    void refreshUserConnectionStatusIfNeeded(bool force);
    // By the code that others see of a player. Two at once, then one every ten seconds: false when it is too early.
    bool fetchUserDetailsByHashedUserID(const std::string& hashedId);
    void fetchUserSocialStats(int64_t userId);

    // What the player does. The lists show it at once, and the next fetch sets right what failed.
    void sendFriendRequest(int64_t userId);
    void respondToFriendRequest(int64_t userId, bool accept);
    void unFriend(int64_t userId);
    void followUser(int64_t userId);
    void unFollowUser(int64_t userId);
    // Players whose play he liked.
    void likeUserGame(const Ids& userIds);
    void createFriendsForFacebookFriends(const std::vector<std::string>& socialIds);

    // Changes on the device only.
    void removeFriendRequest(int64_t userId);
    void removeFriend(int64_t userId);
    void incrementGameLikesInSocialStats(const Ids& userIds);
    void updateNumberOfFriendsInSocialStats(int64_t userId, int64_t count);

    // A table that hears of a request or an answer marks them stale.
    RestAPIDataState friendListState{RestAPIDataState::FRIENDS, 20000};
    RestAPIDataState friendRequestListState{RestAPIDataState::FRIEND_REQUESTS, 20000};
    RestAPIDataState followerListState{RestAPIDataState::FOLLOWERS, 60000};
    RestAPIDataState followedByUserListState{RestAPIDataState::FOLLOWED_USERS, 60000};
    RestAPIDataState searchState{RestAPIDataState::SEARCHED_USER, 60000};
    RestAPIDataState connectionStatusState{RestAPIDataState::CONNECTION_STATUS, 10000};

private:
    ClientSocialDataManager() = default;

    // Fetches a list of users. What completes a new list, before anybody hears of it, may be null; so may what follows
    // each answer.
    void refreshList(RestAPIDataState& state, Users& list, const char* name, const char* path,
                     void (ClientSocialDataManager::*onCome)(), std::function<void(bool success)> then = {});
    void fetchFriendList(std::function<void()> then);
    void onFriendListCome();
    void onFriendRequestListCome();
    void fetchConnectionStatusForFriends();
    void OnUserConnectionStatusReceived(const Document& document, bool success);
    void OnUserDetailByHashedUserID(const Document& document, bool success, const std::string& hashedId);
    void OnUserSocialStatsReceived(const Document& document, bool success);
    bool maySearchNow();

    Users friendList;
    Users friendRequestList;
    Users followerList;
    Users followedByUserList;
    std::map<std::string, std::shared_ptr<User>> searchedUsers;
    std::map<int64_t, std::shared_ptr<UserConnectionStatus>> connectionStatuses;
    std::map<int64_t, std::shared_ptr<UserSocialStats>> socialStats;
    // When, by Clock::awakeMicros and the user's id.
    std::map<int64_t, int64_t> sentRequests;
    // Clock::awakeMicros up to which searches are used up.
    std::atomic<int64_t> searchMark{-10'000'000'000};
};
