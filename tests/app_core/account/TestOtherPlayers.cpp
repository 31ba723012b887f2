/*
 * Tests what the game fetches about players other than the local one: full profiles, public
 * statistics and the accounts offered for a restore. The tests set a server answer, make a request
 * and call settle() before they look at the result. Fetched data and its data state are checked
 * separately, because a failed refresh changes the state but leaves the earlier data in place.
 * Moving the clocks decides whether data is old enough to be fetched again.
 */
#include "app_core/account/UserDataRestoreManager.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/account/UserFullProfileDataManager.h"
#include "app_core/account/unused/UserPublicStatsManager.h"
#include "app_core/collectables/CollectableV2.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/wallet/UserCurrency.h"
#include "tests/app_core/account/AccountTest.h"

namespace {

// The local player is 99, so the players 4, 5, 7 and 8 used below are other people. The profile
// and statistics managers are singletons, held here by reference.
class OtherPlayers : public AccountTest {
protected:
    OtherPlayers() {
        UserDetailManager::initSharedInstance(nullptr);
        register_(99);
    }
    // Builds a profile answer. The collectables belong to player 7 whatever userId is given, so
    // only the user id and the number of likes vary.
    static std::string profileOf(int64_t userId, int likes) {
        return R"({"user":{"userId":)" + std::to_string(userId) + R"(},"userSocialStats":{"numGameLikes":)" +
               std::to_string(likes) + R"(},"userCurrencies":[{"currencyId":"GEMS","balance":5}],
               "userCollectablesV2":[{"userCollectableId":1,"userId":7,"collectableId":1001},
                                     {"userCollectableId":2,"userId":7,"collectableId":1501},
                                     {"userCollectableId":3,"userId":7,"collectableId":1002}]})";
    }
    UserFullProfileDataManager& profiles = UserFullProfileDataManager::getInstance();
    UserPublicStatsManager& stats = UserPublicStatsManager::getInstance();
};

TEST_F(OtherPlayers, ProfilesAreFetchedAtMostOnceAMinute) {
    answer("getFullProfileInfo", profileOf(7, 1));
    profiles.checkAndRefreshData(7);
    // The first request is still under way, so this call must not send a second one.
    profiles.checkAndRefreshData(7);
    settle();
    EXPECT_EQ(profiles.getNumLikes(7), 1);
    // After exactly 60 seconds the profile still counts as fresh. The extra millisecond further
    // down makes it old enough.
    engine::testing::moveClocks(60);
    profiles.checkAndRefreshData(7);
    settle();
    EXPECT_EQ(sent("ofUserId=7").size(), 1U);

    // The old profile is kept while a new one is being fetched, and if that fails.
    answer("getFullProfileInfo", "", 500);
    engine::testing::moveClocks(0.001);
    profiles.checkAndRefreshData(7);
    EXPECT_TRUE(profiles.getDataState(7)->isFetching);
    EXPECT_EQ(profiles.getNumLikes(7), 1);
    settle();
    // The total is the first request plus the failed one, so a failure isn't followed by an
    // automatic second attempt.
    EXPECT_EQ(sent("ofUserId=7").size(), 2U);
    EXPECT_TRUE(profiles.getDataState(7)->didErrorOccur());
    EXPECT_EQ(profiles.getNumLikes(7), 1);
}

TEST_F(OtherPlayers, CollectablesOfAProfileAreFilteredByType) {
    // Without a profile the getters return 0, null or an empty list, so callers must check the
    // currency pointer before they use it.
    EXPECT_EQ(profiles.getNumFriends(7), 0);
    EXPECT_EQ(profiles.getUserCurrency(7, ECurrency::GEMS), nullptr);
    EXPECT_TRUE(profiles.getUserCollectableIDs(7, ECollectableTypeV2::SITNGO_RING).empty());

    // The profile also lists 1002, which isn't added to the catalogue here and is missing from
    // both expected lists.
    for (const auto& [id, type] :
         {std::pair(1001, ECollectableTypeV2::SITNGO_RING), std::pair(1501, ECollectableTypeV2::CHAADAR_RING)})
        UserCollectableManagerV2::getInstance().addOrUpdateCollectableInVector(
            CollectableV2::create(id, type, "", "", -1, 1, "", 0, "", 0, 1));
    // The answer is handed over directly, so no request is sent and settle() isn't needed.
    profiles.onUserFullProfileFromServer(json(profileOf(7, 1)), true, 7);
    EXPECT_EQ(profiles.getUserCollectableIDs(7, ECollectableTypeV2::SITNGO_RING), (std::vector<int32_t>{1001}));
    EXPECT_EQ(profiles.getUserCollectableIDs(7, ECollectableTypeV2::CHAADAR_RING), (std::vector<int32_t>{1501}));
    EXPECT_EQ(profiles.getUserCurrency(7, ECurrency::GEMS)->getBalance(), 5);
}

TEST_F(OtherPlayers, ResponseWithAnotherPlayersProfileIsAnError) {
    // The request is for player 7. The answers hold another player, the id 0, a JSON array and an
    // object without a user.
    for (const std::string& body : {profileOf(8, 1), profileOf(0, 1), std::string("[]"), std::string("{}")}) {
        answer("getFullProfileInfo", body);
        profiles.checkAndRefreshData(7);
        settle();
        EXPECT_TRUE(profiles.getDataState(7)->didErrorOccur()) << body;
        EXPECT_EQ(profiles.getUserFullProfile(7), nullptr);
    }
    // The first answer was an error for player 7, but its profile is still stored under the id it
    // carries, 8.
    EXPECT_NE(profiles.getUserFullProfile(8), nullptr);
}

TEST_F(OtherPlayers, OldStatisticsAreKeptUntilNewOnesArrive) {
    answer("publicStats", R"({"userId":8,"userKeyValueDatas":[{"fieldName":"num_round_wins","fieldNumericValue":3},
                              {"fieldName":"num_round_wins","fieldNumericValue":4}]})");
    // Unlike profiles, statistics are requested again while a request is under way, so two calls
    // send two requests.
    stats.refreshStatsForUserIfNeeded(7);
    stats.refreshStatsForUserIfNeeded(7);
    settle();
    EXPECT_EQ(sent("/user/7/userKeyValueData/publicStats").size(), 2U);
    // The statistics are filed under the requested player 7 although the answer names 8. Of two
    // entries with the same field name the later one counts, hence 4 and not 3.
    const auto collection = stats.getUKVCollectionForUserId(7);
    EXPECT_EQ(collection->getUKVDataForKey("num_round_wins")->fieldNumericValue, 4);
    EXPECT_EQ(collection->getUKVDataForKey("num_rounds"), nullptr);
    EXPECT_FALSE(collection->areStatsPublic());

    // Ten seconds is the last moment at which the statistics are fresh, so this call sends
    // nothing.
    engine::testing::moveClocks(10);
    stats.refreshStatsForUserIfNeeded(7);
    EXPECT_TRUE(stats.getDataState(7).isDataReady());
    engine::testing::moveClocks(0.001);
    // This answer has no list of statistics, so it counts as an error.
    answer("publicStats", R"({"userId":7})");
    stats.refreshStatsForUserIfNeeded(7);
    EXPECT_TRUE(stats.getDataState(7).isDataReady());
    settle();
    EXPECT_EQ(sent("publicStats").size(), 3U);
    EXPECT_TRUE(stats.getDataState(7).didErrorOccur());
    // Comparing the pointers shows that the old collection itself was kept, not replaced with an
    // empty one.
    EXPECT_EQ(stats.getUKVCollectionForUserId(7), collection);
}

TEST_F(OtherPlayers, RestoreFetchesTheProfilesOfConnectedAccounts) {
    auto& restore = UserDataRestoreManager::getInstance();
    answer("getAllConnectedAccountsForRestore",
           R"({"isEligibleForRestore":true,"userList":[{"userId":5},{"userId":4}],"connectedAccountIdList":[50,40]})");
    answer("getFullProfileInfo", profileOf(5, 1));
    restore.checkAndFetchAllConnectedAccountsInfo();
    // The second call is ignored while the list is being fetched. Its two users then cause one
    // profile request apiece, in the order of the list: 5 before 4.
    restore.checkAndFetchAllConnectedAccountsInfo();
    settle();
    EXPECT_EQ(sent("getAllConnectedAccountsForRestore").size(), 1U);
    ASSERT_EQ(sent("getFullProfileInfo").size(), 2U);
    EXPECT_NE(sent("getFullProfileInfo")[0].find("ofUserId=5"), std::string::npos);

    // An object in place of the user list makes the answer malformed. The 11 hours only have to be
    // long enough for the list to be fetched again.
    answer("getAllConnectedAccountsForRestore", R"({"userList":{}})");
    engine::testing::moveClocks(11 * 3600);
    restore.checkAndFetchAllConnectedAccountsInfo();
    settle();
    EXPECT_EQ(announced.back().dataType, RestAPIDataState::CONNECTED_ACCOUNTS);
    EXPECT_TRUE(announced.back().didErrorOccur());
    EXPECT_EQ(restore.connectedAccounts->connectedAccountIdList, (std::vector<int64_t>{50, 40}));

    // Every response with status 200 counts as a successful restore, even an empty one.
    answer("restoreUsersDataToNewDevice", "");
    // The arguments are the old user id and the connected account id. The new user id in the
    // request, 99, is the local player registered by the fixture.
    restore.restoreUserFromServer(42, 7);
    settle();
    EXPECT_EQ(sent("/user/restoreUsersDataToNewDevice?connectedAccountId=7&newUserId=99&oldUserId=42").size(), 1U);
    EXPECT_FALSE(restore.restoreAnswer->isEligibleForRestore);
}

} // namespace
