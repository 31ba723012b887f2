#pragma once

#include "app_core/events/Signal.h"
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

// The player's friends, friend requests and likes. Screens request a refresh, and update themselves when
// SignalManager::onRestServerDataChange reports one of the states below. A list stays unchanged until a newer one has
// arrived, even if a request fails. Main thread only.
class ClientSocialDataManager {
public:
    using Users = std::vector<std::shared_ptr<User>>;
    using Ids = std::vector<int64_t>;
    using Document = rapidjson::Document;

    static ClientSocialDataManager& getInstance();

    // Known data. Getters return null if there is none.
    const Users& getFriendList() const { return friendList; }
    const Users& getFriendRequestList() const { return friendRequestList; }
    const Users& getFollowerList() const { return followerList; }
    const Users& getFollowedByUserList() const { return followedByUserList; }
    std::shared_ptr<UserConnectionStatus> getUserConnectionStatusForUser(int64_t userId) const;
    std::shared_ptr<UserSocialStats> getUserSocialStats(int64_t userId) const;
    // Returns the player whom the search for this code has found.
    std::shared_ptr<User> getUserByUserIDForSearchedUsers(const std::string& hashedId) const;
    bool isFriendWithUserId(int64_t userId) const;
    // Returns true if a request was sent in the last ten minutes and the other player hasn't become a friend since.
    bool isFriendRequestAlreadySentToUser(int64_t userId) const;
    bool shouldShowNotificationOnRequestTab() const;
    bool shouldShowNotificationOnDashboard() const;

    // Fetching data that is out of date.
    void refreshFriendListIfNeeded();
    // Fetches both lists even if they are recent, after a friend request was answered. `then` is called when the
    // friends have arrived or the call has failed. It may be null.
    void fetchFriendsAndRequests(std::function<void()> then);
    void refreshFriendRequestListIfNeeded();
    void refreshFollowerListIfNeeded();
    void refreshFollowedByUserIfNeeded();
    // Fetches where the friends are playing. If `force` is true, also if the data is recent.
    void refreshUserConnectionStatusIfNeeded(bool force);
    // Searches for a player by the code that other players see. Allows two searches at once, then one every ten
    // seconds. Returns false if it's too early.
    bool fetchUserDetailsByHashedUserID(const std::string& hashedId);
    void fetchUserSocialStats(int64_t userId);

    // The player's actions. The lists change immediately. If the call fails, the next fetch corrects them. Only answers
    // to friend requests are repeated until the server has received them.
    void sendFriendRequest(int64_t userId);
    void respondToFriendRequest(int64_t userId, bool accept);
    void unFriend(int64_t userId);
    void followUser(int64_t userId);
    void unFollowUser(int64_t userId);
    // Sends likes to these players for the way they play.
    void likeUserGame(const Ids& userIds);
    void createFriendsForFacebookFriends(const std::vector<std::string>& socialIds);

    // Changes that aren't sent to the server.
    void removeFriendRequest(int64_t userId);
    void removeFriend(int64_t userId);
    void incrementGameLikesInSocialStats(const Ids& userIds);
    void updateNumberOfFriendsInSocialStats(int64_t userId, int64_t count);

    // How fresh each kind of data is. After markInvalid(), the next refresh fetches the data even if it's recent.
    RestAPIDataState friendListState{RestAPIDataState::FRIENDS, 20000};
    RestAPIDataState friendRequestListState{RestAPIDataState::FRIEND_REQUESTS, 20000};
    RestAPIDataState followerListState{RestAPIDataState::FOLLOWERS, 60000};
    RestAPIDataState followedByUserListState{RestAPIDataState::FOLLOWED_USERS, 60000};
    RestAPIDataState searchState{RestAPIDataState::SEARCHED_USER, 60000};
    RestAPIDataState connectionStatusState{RestAPIDataState::CONNECTION_STATUS, 10000};

private:
    ClientSocialDataManager();

    // Fetches a list of users. `onCome` is called for each new list, before listeners are notified. `then` is called
    // after every response. Both may be null.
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
    // When the player sent each friend request (Clock::awakeMicros()), by the id of the user who received it.
    std::map<int64_t, int64_t> sentRequests;
    // Limits searches to one every ten seconds, or two at once after a pause. Each search moves this time
    // (Clock::awakeMicros()) forward. If that would move it into the future, the search is refused.
    std::atomic<int64_t> searchMark{-10'000'000'000};
    ScopedConnection registrations;
};
