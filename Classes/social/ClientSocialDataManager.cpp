#include "Classes/social/ClientSocialDataManager.h"

#include "Classes/social/ReportAbuseData.h"
#include "app_core/account/User.h"
#include "app_core/account/UserConnectionStatus.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/account/UserSocialStats.h"
#include "app_core/events/SignalManager.h"
#include "app_core/http/GenericRestResponse.h"
#include "app_core/http/RestGet.h"
#include "app_core/http/ServerReports.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/Utils.h"
#include "engine/core/Core.h"
#include "engine/http/HttpRequest.h"

#include <fmt/format.h>

namespace {

using engine::HttpRequest;

// Limits for searches for other players, in microseconds. One search is allowed in each searchSpacing. Unused time is
// saved up to searchWindow, so after a pause two searches are allowed at once.
constexpr int64_t searchSpacing = 10'000'000;
constexpr int64_t searchWindow = 20'000'000;

// Microseconds until the player may send another friend request to the same person, who has probably declined or
// forgotten the first one by then.
constexpr int64_t requestRest = 600'000'000;

constexpr const char* acceptAction = "ACCEPT";
constexpr const char* declineAction = "DECLINE";

std::string ownPath(const std::string& rest) {
    return fmt::format("/social/users/{}/{}", UserDetailManager::localUserId(), rest);
}

// Formats a list for the backend, which expects no quotes or spaces.
std::string bracketed(const std::vector<std::string>& ids) {
    return "[" + Utils::join(ids, ",") + "]";
}

std::string bracketed(const std::vector<int64_t>& userIds) {
    std::vector<std::string> ids;
    for (const int64_t id : userIds)
        if (id > 0)
            ids.push_back(std::to_string(id));
    return bracketed(ids);
}

URLParams with(const char* name, const std::string& value) {
    URLParams params;
    params.addParam(name, value);
    return params;
}

// For calls whose result is only logged.
void ignoreAnswer(const rapidjson::Document&, bool) {}

template <typename T>
std::shared_ptr<T> valueOf(const std::map<int64_t, std::shared_ptr<T>>& map, int64_t userId) {
    const auto found = map.find(userId);
    return found == map.end() ? nullptr : found->second;
}

// Returns whether the user was in the list.
bool removeFrom(ClientSocialDataManager::Users& users, int64_t userId) {
    return std::erase_if(users, [userId](const auto& user) { return user->getUserId() == userId; }) > 0;
}

} // namespace

ClientSocialDataManager& ClientSocialDataManager::getInstance() {
    static ClientSocialDataManager instance;
    return instance;
}

ClientSocialDataManager::ClientSocialDataManager()
    // The server may only know now who the player is. They have the same friends on all their phones.
    : registrations(SignalManager::onUserCreateOnServer.connect([this](int64_t, int64_t, bool) {
          friendListState.markInvalid();
          friendRequestListState.markInvalid();
      })) {
    ServerReports::getInstance().setTell(
        ServerReports::friendAnswer,
        [this](const std::string& requester, const std::string& action, const ServerReports::Answer& answer) {
            restReport(HttpRequest::PUT, "respondToFriendRequest", ownPath("friend-requests/" + requester),
                       with("action", action), [this, requester, action, answer](const Document&, bool success) {
                           answer(success);
                           if (!success)
                               return;
                           const bool isAccepted = action == acceptAction;
                           if (isAccepted)
                               friendListState.markInvalid();
                           SignalManager::onFriendRequestAcceptSubmittedToRestServer(std::stoll(requester), isAccepted);
                       });
        });
}

// Getters for known data

std::shared_ptr<UserConnectionStatus> ClientSocialDataManager::getUserConnectionStatusForUser(int64_t userId) const {
    return valueOf(connectionStatuses, userId);
}

std::shared_ptr<UserSocialStats> ClientSocialDataManager::getUserSocialStats(int64_t userId) const {
    return valueOf(socialStats, userId);
}

std::shared_ptr<User> ClientSocialDataManager::getUserByUserIDForSearchedUsers(const std::string& hashedId) const {
    const auto found = searchedUsers.find(hashedId);
    return found == searchedUsers.end() ? nullptr : found->second;
}

bool ClientSocialDataManager::isFriendWithUserId(int64_t userId) const {
    return std::ranges::any_of(friendList, [userId](const auto& user) { return user->getUserId() == userId; });
}

bool ClientSocialDataManager::isFriendRequestAlreadySentToUser(int64_t userId) const {
    const auto sent = sentRequests.find(userId);
    return sent != sentRequests.end() && engine::clock().awakeMicros() - sent->second < requestRest;
}

bool ClientSocialDataManager::shouldShowNotificationOnRequestTab() const {
    return GameUserPreferences::Inst().getBoolForKey(GameUserPreferencesKeys::FRIEND_REQUEST_NOTIF_PENDING, false) ||
           !friendRequestList.empty();
}

bool ClientSocialDataManager::shouldShowNotificationOnDashboard() const {
    return shouldShowNotificationOnRequestTab() ||
           GameUserPreferences::Inst().getBoolForKey(GameUserPreferencesKeys::FRIEND_SECTION_NOTIF_PENDING, false);
}

// Lists of users

void ClientSocialDataManager::refreshFriendListIfNeeded() {
    fetchFriendList({});
}

void ClientSocialDataManager::fetchFriendsAndRequests(std::function<void()> then) {
    friendRequestListState.markInvalid();
    refreshFriendRequestListIfNeeded();
    friendListState.markInvalid();
    fetchFriendList(std::move(then));
}

void ClientSocialDataManager::fetchFriendList(std::function<void()> then) {
    refreshList(friendListState, friendList, "fetchFriendList", "friends", &ClientSocialDataManager::onFriendListCome,
                [this, then = std::move(then)](bool success) {
                    // The status of new friends isn't known yet.
                    if (success)
                        refreshUserConnectionStatusIfNeeded(true);
                    if (then)
                        then();
                });
}

void ClientSocialDataManager::refreshFriendRequestListIfNeeded() {
    refreshList(friendRequestListState, friendRequestList, "fetchFriendRequestList", "friend-requests",
                &ClientSocialDataManager::onFriendRequestListCome);
}

void ClientSocialDataManager::refreshFollowerListIfNeeded() {
    refreshList(followerListState, followerList, "fetchFollowerList", "followers", nullptr);
}

void ClientSocialDataManager::refreshFollowedByUserIfNeeded() {
    refreshList(followedByUserListState, followedByUserList, "fetchFollowedByUserList", "followedusers", nullptr);
}

void ClientSocialDataManager::refreshList(RestAPIDataState& state, Users& list, const char* name, const char* path,
                                          void (ClientSocialDataManager::*onCome)(),
                                          std::function<void(bool success)> then) {
    if (!state.refreshNeeded())
        return;
    state.onDataFetchStart();
    restGet(name, ownPath(path), {},
            [this, &state, &list, onCome, then = std::move(then)](const Document& document, bool success) {
                const bool isGood = success && document.IsArray();
                if (isGood) {
                    Users users;
                    for (const rapidjson::Value& element : document.GetArray())
                        if (element.HasMember("userId"))
                            users.push_back(User::createFromJsonObject(element));
                    list = std::move(users);
                    if (onCome)
                        (this->*onCome)();
                    state.successFullyFetched();
                } else {
                    state.errorOccurred();
                }
                if (then)
                    then(isGood);
            });
}

void ClientSocialDataManager::onFriendListCome() {
    GameUserPreferences::Inst().setNumberOfFriends(static_cast<int>(friendList.size()));
    updateNumberOfFriendsInSocialStats(UserDetailManager::localUserId(), std::ssize(friendList));
    // These players are friends now. If one of them ends the friendship, the player may send a new request.
    for (const auto& user : friendList)
        sentRequests.erase(user->getUserId());
}

void ClientSocialDataManager::onFriendRequestListCome() {
    // Hide requests whose answer hasn't reached the server yet. If the server no longer has a request, there is nothing
    // to answer.
    ServerReports& reports = ServerReports::getInstance();
    for (const auto& [requester, action] : reports.all(ServerReports::friendAnswer))
        if (!removeFrom(friendRequestList, std::stoll(requester)))
            reports.drop(ServerReports::friendAnswer, requester);
    // Hide requests from people whom the player has reported.
    std::erase_if(friendRequestList, [](const auto& user) {
        return ReportAbuseData::getInstance().isAlreadyReportedByMe(user->getUserId());
    });
    if (friendRequestList.empty())
        GameUserPreferences::Inst().setFriendRequestSectionNotificationPending(false);
}

// Where the friends are playing

void ClientSocialDataManager::refreshUserConnectionStatusIfNeeded(bool force) {
    if (!force && !connectionStatusState.refreshNeeded())
        return;
    connectionStatusState.onDataFetchStart();
    connectionStatuses.clear();
    fetchConnectionStatusForFriends();
}

void ClientSocialDataManager::fetchConnectionStatusForFriends() {
    if (friendList.empty())
        return;
    Ids ids;
    std::ranges::transform(friendList, std::back_inserter(ids), &User::getUserId);
    restGet("fetchConnectionStatusForFriends", "/tcpserverinfo/userconnectionstatus/getForUsers",
            with("userIdList", bracketed(ids)),
            [this](const Document& document, bool success) { OnUserConnectionStatusReceived(document, success); });
}

void ClientSocialDataManager::OnUserConnectionStatusReceived(const Document& document, bool success) {
    connectionStatuses.clear();
    if (!success || !document.IsArray()) {
        connectionStatusState.errorOccurred();
        return;
    }
    for (const rapidjson::Value& element : document.GetArray()) {
        const auto status = UserConnectionStatus::createFromJsonObject(element);
        connectionStatuses[status->userId] = status;
    }
    connectionStatusState.successFullyFetched();
}

// Data about a single player

bool ClientSocialDataManager::fetchUserDetailsByHashedUserID(const std::string& hashedId) {
    // The code becomes part of the URL, so ignore invalid ones.
    if (!Utils::isHashedUserIDStringValid(hashedId))
        return true;
    if (!maySearchNow())
        return false;
    restGet("fetchUserDetailsByHashedUserID", "/user/getUserByHid/" + hashedId, {},
            [this, hashedId](const Document& document, bool success) {
                OnUserDetailByHashedUserID(document, success, hashedId);
            });
    return true;
}

bool ClientSocialDataManager::maySearchNow() {
    const int64_t now = engine::clock().awakeMicros();
    int64_t mark = searchMark;
    int64_t next = std::max(mark, now - searchWindow) + searchSpacing;
    while (next <= now) {
        if (searchMark.compare_exchange_weak(mark, next))
            return true;
        next = mark + searchSpacing;
    }
    return false;
}

void ClientSocialDataManager::OnUserDetailByHashedUserID(const Document& document, bool success,
                                                         const std::string& hashedId) {
    if (!success) {
        searchState.errorOccurred();
        return;
    }
    if (!document.HasMember("userId"))
        return;
    if (const auto user = User::createFromJsonObject(document); user->getUserId() > 0)
        searchedUsers[hashedId] = user;
    searchState.successFullyFetched();
}

void ClientSocialDataManager::fetchUserSocialStats(int64_t userId) {
    restGet("fetchUserSocialStats", fmt::format("/social/users/{}/userSocialStats", userId), {},
            [this](const Document& document, bool success) { OnUserSocialStatsReceived(document, success); });
}

void ClientSocialDataManager::OnUserSocialStatsReceived(const Document& document, bool success) {
    if (!success) {
        SignalManager::onUserSocialStatsFromServer(nullptr, false);
        return;
    }
    if (!document.IsObject() || !document.HasMember("userId"))
        return;
    const auto stats = UserSocialStats::createFromJsonObject(document);
    socialStats[stats->getUserId()] = stats;
    SignalManager::onUserSocialStatsFromServer(stats, false);
}

// The player's actions

void ClientSocialDataManager::sendFriendRequest(int64_t userId) {
    if (isFriendRequestAlreadySentToUser(userId))
        return;
    sentRequests[userId] = engine::clock().awakeMicros();
    restCall(HttpRequest::POST, "sendFriendRequest", ownPath("friend-requests"),
             with("toUserId", std::to_string(userId)), [this, userId](const Document& document, bool success) {
                 const bool isSent = success && GenericRestResponse::createFromJsonObject(document)->status ==
                                                    GenericRestResponse::EResponseStatus::OK;
                 // Let the player send the request again.
                 if (!isSent)
                     sentRequests.erase(userId);
                 SignalManager::onFriendRequestSubmittedToRestServer(userId, isSent);
             });
}

void ClientSocialDataManager::respondToFriendRequest(int64_t userId, bool accept) {
    const std::string requester = std::to_string(userId);
    ServerReports::getInstance().mark(ServerReports::friendAnswer, requester, accept ? acceptAction : declineAction);
    removeFriendRequest(userId);
    ServerReports::getInstance().tell(ServerReports::friendAnswer, requester);
}

void ClientSocialDataManager::unFriend(int64_t userId) {
    removeFriend(userId);
    // Don't repeat an earlier answer. If this former friend sends a new request, it would be accepted automatically.
    ServerReports::getInstance().drop(ServerReports::friendAnswer, std::to_string(userId));
    // Let the player send this former friend a new request.
    sentRequests.erase(userId);
    friendListState.updateTimeStampOnDataChange();
    restReport(HttpRequest::PUT, "unFriend", ownPath(fmt::format("friends/{}/unfriend", userId)), {}, ignoreAnswer);
}

void ClientSocialDataManager::followUser(int64_t userId) {
    restReport(HttpRequest::POST, "followUser", ownPath("followedusers"), with("toUserId", std::to_string(userId)),
               ignoreAnswer);
}

void ClientSocialDataManager::unFollowUser(int64_t userId) {
    restReport(HttpRequest::PUT, "unFollowUser", ownPath("following/" + std::to_string(userId)),
               with("action", "UNFOLLOW"), ignoreAnswer);
}

void ClientSocialDataManager::likeUserGame(const Ids& userIds) {
    URLParams params = with("toUserIdList", bracketed(userIds));
    params.addParam("fromUserId", std::to_string(UserDetailManager::localUserId()));
    restReport(HttpRequest::POST, "likeUserGame", "/social/userGameLikes", params, ignoreAnswer);
}

void ClientSocialDataManager::createFriendsForFacebookFriends(const std::vector<std::string>& socialIds) {
    if (socialIds.empty())
        return;
    restReport(HttpRequest::POST, "createFriendsForFacebookFriends", ownPath("submitFacebookFriends"),
               with("fbIdList", bracketed(socialIds)), [this](const Document&, bool success) {
                   if (success)
                       friendListState.markInvalid();
               });
}

// Changes on the device

void ClientSocialDataManager::removeFriendRequest(int64_t userId) {
    removeFrom(friendRequestList, userId);
    friendRequestListState.updateTimeStampOnDataChange();
}

void ClientSocialDataManager::removeFriend(int64_t userId) {
    removeFrom(friendList, userId);
}

void ClientSocialDataManager::incrementGameLikesInSocialStats(const Ids& userIds) {
    for (const int64_t id : userIds)
        if (const auto stats = getUserSocialStats(id))
            stats->incrementGameLikes();
}

void ClientSocialDataManager::updateNumberOfFriendsInSocialStats(int64_t userId, int64_t count) {
    if (const auto stats = getUserSocialStats(userId))
        stats->numFriends = count;
}
