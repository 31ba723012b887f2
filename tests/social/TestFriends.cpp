/*
 * Plays friendships against the test's own backend: requests, answers, removals, simulated
 * players, lost calls and the limit on searches. A test acts for the player through
 * ClientSocialDataManager and for Ben through direct calls with his token, then compares what both
 * sides see. Calls are asynchronous, so settle() must come before a result is read. Time runs on
 * two sides: wait() moves the backend's clock, while moveClocks and advance serve the limits that
 * the game itself keeps.
 */
#include "Classes/social/ClientSocialDataManager.h"
#include "app_core/account/User.h"
#include "app_core/account/UserConnectionStatus.h"
#include "app_core/http/ServerReports.h"
#include "app_core/text/Utils.h"
#include "tests/social/SocialStory.h"

namespace {

// A simulated player, who accepts a request without help from the test.
constexpr int64_t asha = 900001;
constexpr int64_t day = 24 * 60 * 60;

// Adds lists of ids and a movable backend clock to the player's story. Each test must call enter()
// first, because the addresses contain the id of the player who is logged in.
class Friends : public SocialStory {
protected:
    static ClientSocialDataManager& friends() { return ClientSocialDataManager::getInstance(); }

    // Refreshes a list and returns the ids of its players.
    std::vector<int64_t> fetch(void (ClientSocialDataManager::*refresh)(),
                               const ClientSocialDataManager::Users& (ClientSocialDataManager::*list)() const) {
        // The refresh methods send nothing while a list counts as valid. Without this, a test
        // would see the list from an earlier call and miss what Ben or the clock changed since.
        friends().friendListState.markInvalid();
        friends().friendRequestListState.markInvalid();
        (friends().*refresh)();
        settle();
        // The ids keep the order of the list, so comparisons with several ids depend on that
        // order.
        std::vector<int64_t> ids;
        std::ranges::transform((friends().*list)(), std::back_inserter(ids), &User::getUserId);
        return ids;
    }
    std::vector<int64_t> myFriends() {
        return fetch(&ClientSocialDataManager::refreshFriendListIfNeeded, &ClientSocialDataManager::getFriendList);
    }
    std::vector<int64_t> myRequests() {
        return fetch(&ClientSocialDataManager::refreshFriendRequestListIfNeeded,
                     &ClientSocialDataManager::getFriendRequestList);
    }
    // Moves the backend's clock forward.
    void wait(int64_t seconds) {
        // The backend takes the whole shift and not a step, so the steps are added up: wait(61)
        // and then wait(10 * day) set it to 864061 seconds.
        shift += seconds;
        backend->clock().setShift([seconds = shift] { return seconds; });
    }
    // Sum of the waits so far, in seconds. The clock's function holds a copy of it, so changing
    // this field alone has no effect.
    int64_t shift = 0;
};

using Ids = std::vector<int64_t>;

} // namespace

TEST_F(Friends, RequestsHaveTheExpectedAddresses) {
    enter();
    const std::string own = "/social/users/" + std::to_string(me());
    using M = ClientSocialDataManager;
    // Each row has the operation, the method, the path and a parameter. Brackets and commas in
    // lists are percent-encoded, so [12,15] becomes %5B12%2C15%5D. The user id 0 is left out of
    // the likes.
    const std::tuple<std::function<void(M&)>, std::string, std::string, std::string> cases[] = {
        {[](M& m) { m.refreshFriendListIfNeeded(); }, "GET", own + "/friends", ""},
        {[](M& m) { m.refreshFriendRequestListIfNeeded(); }, "GET", own + "/friend-requests", ""},
        {[](M& m) { m.refreshFollowerListIfNeeded(); }, "GET", own + "/followers", ""},
        {[](M& m) { m.refreshFollowedByUserIfNeeded(); }, "GET", own + "/followedusers", ""},
        {[](M& m) { m.fetchUserDetailsByHashedUserID("KWE9EYBK"); }, "GET", "/user/getUserByHid/KWE9EYBK", ""},
        {[](M& m) { m.fetchUserSocialStats(7); }, "GET", "/social/users/7/userSocialStats", ""},
        {[](M& m) { m.sendFriendRequest(7); }, "POST", own + "/friend-requests", "toUserId=7"},
        {[](M& m) { m.respondToFriendRequest(7, true); }, "PUT", own + "/friend-requests/7", "action=ACCEPT"},
        {[](M& m) { m.respondToFriendRequest(7, false); }, "PUT", own + "/friend-requests/7", "action=DECLINE"},
        {[](M& m) { m.unFriend(7); }, "PUT", own + "/friends/7/unfriend", ""},
        {[](M& m) { m.followUser(7); }, "POST", own + "/followedusers", "toUserId=7"},
        {[](M& m) { m.unFollowUser(7); }, "PUT", own + "/following/7", "action=UNFOLLOW"},
        {[](M& m) { m.likeUserGame({0, 12, 15}); }, "POST", "/social/userGameLikes", "toUserIdList=%5B12%2C15%5D"},
        {[](M& m) { m.createFriendsForFacebookFriends({"a", "b"}); }, "POST", own + "/submitFacebookFriends",
         "fbIdList=%5Ba%2Cb%5D"},
    };
    for (const auto& [operation, method, path, parameter] : cases) {
        SCOPED_TRACE(method + " " + path);
        operation(friends());
        settle();
        // The operation's call must be the latest one, which is why each row settles before it
        // looks.
        const auto last = backend->calls().back();
        EXPECT_EQ(last.method, method);
        // The path must match exactly, without the parameters. If there is no question mark, find
        // returns npos and substr keeps the whole address.
        EXPECT_EQ(last.address.substr(0, last.address.find('?')), path);
        // An empty parameter is found in every address, so rows without one check just the method
        // and the path.
        EXPECT_NE(last.address.find(parameter), std::string::npos) << last.address;
    }
}

TEST_F(Friends, CanBeRequestedAcceptedAndRemoved) {
    enter();
    const Other ben = another("bens-device");
    const std::string his = "/social/users/" + std::to_string(ben.userId);

    // Ben sends a request and the player accepts it, so both have a friend.
    call("POST", fmt::format("{}/friend-requests?toUserId={}", his, me()), ben.token);
    EXPECT_EQ(myRequests(), Ids{ben.userId});
    friends().respondToFriendRequest(ben.userId, true);
    // The request disappears from the list at once, before the server has answered. That's why
    // this comes before settle().
    EXPECT_TRUE(friends().getFriendRequestList().empty());
    settle();
    EXPECT_EQ(myFriends(), Ids{ben.userId});
    // The friendship must exist on Ben's side too, so he asks the backend with his own token.
    EXPECT_EQ(json(call("GET", his + "/friends", ben.token))[0]["userId"].GetInt64(), me());

    friends().unFriend(ben.userId);
    settle();
    EXPECT_EQ(myFriends(), Ids{});
    EXPECT_EQ(call("GET", his + "/friends", ben.token), "[]");

    // Players can't answer requests for others, and accepting a request that doesn't exist has no effect.
    call("PUT", fmt::format("{}/friend-requests/{}?action=ACCEPT", his, me()), ben.token);
    EXPECT_EQ(call("GET", his + "/friends", ben.token), "[]");
    // Here Ben uses his token on the player's path to send himself a request in the player's name.
    // His list must stay empty.
    call("POST", fmt::format("/social/users/{}/friend-requests?toUserId={}", me(), ben.userId), ben.token);
    EXPECT_EQ(call("GET", his + "/friend-requests", ben.token), "[]");
}

TEST_F(Friends, SimulatedPlayersSendAndAcceptRequests) {
    enter();
    EXPECT_EQ(myRequests(), Ids{});
    // The first simulated request arrives about a minute after the start.
    wait(61);
    const Ids first = myRequests();
    ASSERT_EQ(first.size(), 1U);
    // Ten days would be enough for many more requests, but open ones hold back new ones at three.
    wait(10 * day);
    EXPECT_EQ(myRequests().size(), 3U) << "never more than three at a time";
    friends().respondToFriendRequest(first.front(), true);
    settle();
    EXPECT_EQ(myRequests().size(), 2U) << "the next one comes a day later";
    EXPECT_EQ(myFriends(), first);

    friends().sendFriendRequest(asha);
    settle();
    // After 9 seconds asha hasn't accepted yet. The 52 seconds below make it 61 in total, and then
    // she has.
    wait(9);
    EXPECT_EQ(myFriends().size(), 1U);
    wait(52);
    EXPECT_EQ(myFriends().size(), 2U);
    EXPECT_TRUE(friends().isFriendWithUserId(asha));
}

// The signal depends on the text of the response, not on its status. Both answers have status 200,
// but the signal comes for player 7 with \"OK\" and not for player 8 with a web page.
TEST_F(Friends, AreAcceptedWhateverTheServerSays) {
    enter();
    std::vector<int64_t> accepted;
    const ScopedConnection hearing = SignalManager::onFriendRequestAcceptSubmittedToRestServer.connect(
        [&](int64_t userId, bool) { accepted.push_back(userId); });
    for (const auto& [userId, text] : {std::pair(7, "OK"), {8, "<html>"}}) {
        backend->answerNext(fmt::format("/social/users/{}/friend-requests/{}", me(), userId), 200, text);
        friends().respondToFriendRequest(userId, true);
        settle();
    }
    EXPECT_EQ(accepted, Ids{7});
}

TEST_F(Friends, AreAcceptedEvenIfTheFirstCallFails) {
    enter();
    const Other ben = another("bens-device");
    call("POST", fmt::format("/social/users/{}/friend-requests?toUserId={}", ben.userId, me()), ben.token);
    EXPECT_EQ(myRequests(), Ids{ben.userId});
    // The next call to this address fails, so the backend doesn't confirm the answer and the game
    // has to keep it for later.
    backend->breakNext(fmt::format("/social/users/{}/friend-requests/{}", me(), ben.userId));
    friends().respondToFriendRequest(ben.userId, true);
    settle();
    EXPECT_EQ(myRequests(), Ids{}) << "the player has already answered it";
    // Sends the kept answer again. Before this, the request is merely hidden in the game; after
    // it, the backend knows the friendship.
    ServerReports::getInstance().tellAll();
    settle();
    EXPECT_EQ(myFriends(), Ids{ben.userId});
}

// For the game, it's the same if only the response to the first answer was lost.
TEST_F(Friends, AreNotAcceptedAgainAfterTheyWereRemoved) {
    enter();
    const Other ben = another("bens-device");
    const std::string request = fmt::format("/social/users/{}/friend-requests?toUserId={}", ben.userId, me());
    const std::string answer = fmt::format("/social/users/{}/friend-requests/{}", me(), ben.userId);
    call("POST", request, ben.token);
    EXPECT_EQ(myRequests(), Ids{ben.userId});
    backend->breakNext(answer);
    friends().respondToFriendRequest(ben.userId, true);
    settle();
    friends().unFriend(ben.userId);
    settle();
    call("POST", request, ben.token);
    // The old answer was meant for the first request. If it were still sent now, it would accept
    // Ben's new request, which has the same address, without the player's consent.
    ServerReports::getInstance().tellAll();
    settle();
    EXPECT_EQ(myRequests(), Ids{ben.userId});
    EXPECT_EQ(myFriends(), Ids{});
}

TEST_F(Friends, CanBeAskedAgainAfterAnError) {
    enter();
    std::vector<bool> told;
    const ScopedConnection hearing =
        SignalManager::onFriendRequestSubmittedToRestServer.connect([&](int64_t userId, bool success) {
            // True if the request succeeded or the game regards it as sent. A false therefore
            // proves that the failed request left no mark that would block the next attempt.
            told.push_back(success || friends().isFriendRequestAlreadySentToUser(userId));
        });
    const std::string path = fmt::format("/social/users/{}/friend-requests", me());
    backend->answerNext(path, 200, R"({"status":"ERROR"})");
    for (int i = 0; i < 3; ++i) {
        friends().sendFriendRequest(asha);
        settle();
    }
    // The first attempt gets the error and the second succeeds. The third sends nothing and raises
    // no signal, because the request is already on its way, so there are two entries and two
    // calls.
    EXPECT_EQ(told, (std::vector<bool>{false, true}));
    EXPECT_EQ(callsTo(path).size(), 2U);
}

// The player isn't notified if a request is declined or a friendship ends.
TEST_F(Friends, CanBeAskedAgainAfterTheFriendshipEnded) {
    enter();
    const Other ben = another("bens-device");
    const std::string his = "/social/users/" + std::to_string(ben.userId);
    const std::string path = fmt::format("/social/users/{}/friend-requests", me());
    // Returns the number of requests sent since the start of the test, not just by this attempt.
    // An unchanged number means that the game held the request back.
    const auto ask = [&] {
        friends().sendFriendRequest(ben.userId);
        settle();
        return callsTo(path + "?").size();
    };
    EXPECT_EQ(ask(), 1U);
    call("PUT", fmt::format("{}/friend-requests/{}?action=ACCEPT", his, me()), ben.token);
    // Fetching the list also shows the game that the request was accepted. After that it no longer
    // counts as open, so the player can ask again once Ben has ended the friendship.
    EXPECT_EQ(myFriends(), Ids{ben.userId});
    call("PUT", fmt::format("{}/friends/{}/unfriend", his, me()), ben.token);
    EXPECT_EQ(ask(), 2U);

    call("PUT", fmt::format("{}/friend-requests/{}?action=DECLINE", his, me()), ben.token);
    // The game doesn't know about the decline and still regards its request as open, so nothing is
    // sent. It gives up that assumption after some minutes: with its clocks 601 seconds ahead, the
    // third request goes out.
    EXPECT_EQ(ask(), 2U);
    engine::testing::moveClocks(601);
    EXPECT_EQ(ask(), 3U);
}

TEST_F(Friends, SearchesAreRateLimited) {
    enter();
    // Each row has the seconds to wait and the total sent afterwards. Two searches may go out at
    // once, and another becomes possible after roughly ten seconds: at 8 seconds it's still
    // refused, at 11 it's sent. Unused ones don't pile up beyond two, so after a pause of 25
    // seconds two are sent and the third is refused.
    const std::pair<double, size_t> cases[] = {{0, 1}, {0, 2}, {0, 2}, {8, 2}, {3, 3}, {0, 3}, {25, 4}, {0, 5}, {0, 5}};
    for (const auto& [seconds, sent] : cases) {
        engine::testing::advance(seconds);
        friends().fetchUserDetailsByHashedUserID("KWE9EYBK");
        settle();
        EXPECT_EQ(callsTo("/user/getUserByHid/").size(), sent) << seconds;
    }
    friends().fetchUserDetailsByHashedUserID("../7");
    settle();
    EXPECT_EQ(callsTo("/user/getUserByHid/").size(), 5U);
}
