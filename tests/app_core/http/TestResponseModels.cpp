/*
 * Parses short JSON texts into the response models and checks which input is refused, which is
 * replaced by a default and which record a lookup returns. The models aren't equally strict: the
 * same mistake can throw in one and be skipped in another, and the tests fix these differences.
 * Texts go through read(), which passes the parsed JSON to the model's own factory method.
 */
#include "app_core/account/AllConnectedAccountsResponse.h"
#include "app_core/account/RankingResponse.h"
#include "app_core/account/RankingResponseV2.h"
#include "app_core/account/Rankings.h"
#include "app_core/account/RestoreUserResponse.h"
#include "app_core/account/User.h"
#include "app_core/account/UserConnectionStatus.h"
#include "app_core/account/UserFullProfileInfoResponse.h"
#include "app_core/account/UserPeriodicStats.h"
#include "app_core/account/UserSelection.h"
#include "app_core/account/UserSocialStats.h"
#include "app_core/collectables/UserCollectableV2.h"
#include "app_core/content/ZvRange.h"
#include "app_core/http/GenericRestResponse.h"
#include "app_core/wallet/UserCurrency.h"
#include "tests/app_core/account/AccountTest.h"

namespace {

class ResponseModels : public AccountTest {
protected:
    template <typename Model>
    static std::shared_ptr<Model> read(const std::string& text) {
        return Model::createFromJsonObject(json(text));
    }
    // The model can't be deduced from the texts, so callers have to name it. Exceptions derived
    // from std::logic_error count as well.
    template <typename Model>
    static void expectRefused(std::initializer_list<const char*> texts) {
        for (const char* text : texts)
            EXPECT_THROW(read<Model>(text), std::logic_error) << text;
    }
};

} // namespace

TEST_F(ResponseModels, RejectMalformedResponses) {
    expectRefused<GenericRestResponse>({"[]", "no JSON"});
    expectRefused<User>({"[]", R"({"profilePicId":null})", R"({"userId":"12"})", R"({"name":3})"});
    expectRefused<AllConnectedAccountsResponse>({"[]", R"({"userList":{}})"});
    // A number among the currencies refuses the whole profile, whereas a number in the connected
    // accounts' userList is skipped, as shown further down.
    expectRefused<UserFullProfileInfoResponse>({"[]", R"({"user":{"userId":"1"}})", R"({"userCurrencies":[3]})"});
    expectRefused<UserSocialStats>({R"({"numFriends":1.5})"});
    expectRefused<Rankings>({R"({"userIdList":[1,"2"]})", R"({"startTimeStamp":1.5})", R"({"scoreType":null})"});
    expectRefused<RankingResponse>({R"({"rankingsMap":[]})", R"({"rankingsMap":{"DAILY":1}})"});
    expectRefused<RankingResponseV2>({R"({"userList":{}})"});
    expectRefused<UserConnectionStatus>(
        {"[]", R"({"connected":1})", R"({"tcpServerPort":-1})", R"({"tcpServerPort":"80"})", R"({"gameVariation":1})"});

    // The status is compared with its case: "error" in small letters isn't an error.
    EXPECT_EQ(read<GenericRestResponse>(R"({"status":"error"})")->getResponseStatus(),
              GenericRestResponse::EResponseStatus::OK);
    // A description of the wrong type is read as empty, so the error itself isn't lost.
    const auto refused = read<GenericRestResponse>(R"({"status":"ERROR","errorDescription":7})");
    EXPECT_EQ(refused->getResponseStatus(), GenericRestResponse::EResponseStatus::ERROR);
    EXPECT_EQ(refused->getErrorDescription(), "");
    EXPECT_FALSE(read<RestoreUserResponse>("[]")->isEligibleForRestore);
    EXPECT_EQ(read<AllConnectedAccountsResponse>(R"({"userList":[3,{"userId":5}]})")->userList.size(), 1U);
    // A value that isn't an integer leaves its field at -1 instead of throwing. This holds for the
    // text "5" and also for 2.0, which is parsed as a floating-point number.
    const auto range = read<ZvRange>(R"({"rangeStart":1,"rangeEnd":"5","n1":2.0,"n2":3})");
    EXPECT_EQ(range->rangeStart, 1);
    EXPECT_EQ(range->rangeEnd, -1);
    EXPECT_EQ(range->n1, -1);
    EXPECT_EQ(range->n2, 3);
}

TEST_F(ResponseModels, ProfilePictureFallsBackToABuiltInOne) {
    // 80 is still accepted but 81 becomes 1. With no picture given the result is 3, and a negative
    // profilePicId is returned unchanged.
    const std::pair<const char*, int64_t> cases[] = {
        {"{}", 3},
        {R"({"name":null,"profilePicId2":0})", 0},
        {R"({"profilePicId2":80})", 80},
        {R"({"profilePicId2":81})", 1},
        {R"({"profilePicId2":-1,"profilePicId":95})", 1},
        {R"({"profilePicId":-5})", -5},
    };
    for (const auto& [text, picture] : cases)
        EXPECT_EQ(read<User>(text)->getFinalProfilePicIDToDisplay(), picture) << text;
}

TEST_F(ResponseModels, ProfileReturnsTheFirstMatchingRecord) {
    const auto profile = read<UserFullProfileInfoResponse>(R"({
        "user": {"userId": 7, "name": "Ann"}, "userSocialStats": [],
        "userCurrencies": [{"currencyId": "GEMS", "balance": 1}, {"currencyId": "GEMS", "balance": 2}],
        "userSelections": [{"userId": 7}, {"userSelectionId": 1, "userId": 7, "selectionType": 2, "selectionId": 5}],
        "userCollectablesV2": [{"userCollectableId": 1, "userId": 7, "collectableId": 4002, "count": 3}]})");
    EXPECT_EQ(profile->user->getName(), "Ann");
    // An empty array in place of the object means that there are no stats.
    EXPECT_EQ(profile->userSocialStats, nullptr);
    // The currency is found although the profile belongs to player 7, so the player's id doesn't
    // decide the match. Of the two GEMS records the first one counts.
    EXPECT_EQ(profile->getUserCurrency(99, ECurrency::GEMS)->getBalance(), 1);
    EXPECT_EQ(profile->getUserCurrency(7, ECurrency::XP), nullptr);
    // The selection that has nothing but a userId is dropped.
    EXPECT_EQ(profile->userSelections.size(), 1U);
    EXPECT_EQ(profile->getUserSelection(EUserSelectionType::SELECTION_TYPE_BANNER)->selectionId, 5);
    EXPECT_EQ(profile->getUserCollectableV2(4002)->count, 3);
    // The lookup goes by collectableId, so 1, which is the record's userCollectableId, finds
    // nothing.
    EXPECT_EQ(profile->getUserCollectableV2(1), nullptr);
}

TEST_F(ResponseModels, EqualScoresShareARank) {
    const auto rankings =
        read<Rankings>(R"({"userIdList":[7,9,4],"scoreList":[500,500,300],"rankList":[1,2,3],"scoreType":"coin"})");
    EXPECT_EQ(rankings->getScoretype(), EScoreType::POINTS);
    // Columns are the player, the rank and the effective rank. Players 7 and 9 both have 500
    // points and share rank 1, and player 4 stays third, so rank 2 isn't given. Player 5 isn't
    // listed and gets -1.
    const std::array<int64_t, 3> cases[] = {{7, 1, 1}, {9, 2, 1}, {4, 3, 3}, {5, -1, -1}};
    for (const auto& [user, rank, effective] : cases) {
        EXPECT_EQ(rankings->getRank(user), rank) << user;
        EXPECT_EQ(rankings->getEffectiveRank(user), effective) << user;
    }
    // A null list counts as empty, although a null scoreType is refused.
    EXPECT_TRUE(read<Rankings>(R"({"userIdList":null})")->getUseridlist().empty());
}

TEST_F(ResponseModels, RankingsAreFoundByPeriodAndPlayer) {
    using enum EScoreDurationType;
    const auto response = read<RankingResponse>(R"({
        "rankingsMap": {"DAILY": {"startTimeStamp": 1}, "daily": {"startTimeStamp": 2}},
        "userList": [{"userId": 42, "name": "first"}, 3, {"userId": 42, "name": "second"}],
        "userStatsList": [{"userId": 42, "type": "DAILY", "points": 5}, {"userId": 42, "type": "weekly"}]})");
    EXPECT_EQ(response->getRankings(DAILY)->getStartTimeStamp(), 1);
    // Names of periods are compared with their case. "daily" isn't known and ends up under
    // ALLTIME.
    EXPECT_EQ(response->getRankings(ALLTIME)->getStartTimeStamp(), 2);
    EXPECT_EQ(response->getRankings(WEEKLY), nullptr);
    // Of two players with the same id the last one wins, unlike the currencies of a profile.
    EXPECT_EQ(response->getUserDetails(42)->getName(), "second");
    EXPECT_EQ(response->getUserDetails(1), nullptr);
    EXPECT_EQ(response->getUserPeriodicStats(42, DAILY)->getPoints(), 5);
    // The record with the type "weekly" isn't found as WEEKLY, again because of its case.
    EXPECT_EQ(response->getUserPeriodicStats(42, WEEKLY), nullptr);

    EXPECT_EQ(read<RankingResponseV2>(R"({"rankings":[]})")->getRankings(), nullptr);
    EXPECT_EQ(RankingResponseV2::createTestData()->getRankings()->getRank(54), 54);
    EXPECT_EQ(RankingResponse::createTestData()->getUserDetails(54)->getUserId(), 54);
}

TEST_F(ResponseModels, ConnectionStatusIsReadAsItWasWritten) {
    const UserConnectionStatus status(5, 6, 100, 200, true, "10.0.0.1", 5013, "TEENPATTI", EGameVariation::TPT_AK47);
    const std::string text = status.getJsonString();
    EXPECT_EQ(text, R"({"userId":5,"roomId":6,"connected":true,"roomMinBuyIn":100,"roomMaxBuyIn":200,)"
                    R"("tcpServerIP":"10.0.0.1","tcpServerPort":5013,"gameId":"TEENPATTI","gameVariation":")" +
                        EGameVariation_toString(EGameVariation::TPT_AK47) + "\"}");
    // Writing the parsed status again must give the same text, so no field is lost and their order
    // stays fixed.
    EXPECT_EQ(read<UserConnectionStatus>(text)->getJsonString(), text);
    EXPECT_EQ(UserConnectionStatus::getJsonStringForVector({}), "[]");
    EXPECT_EQ(UserConnectionStatus::getJsonStringForVector({status, status}), "[" + text + "," + text + "]");
    // Fields that are null or absent get defaults: -1 for the room, 0 for numbers, empty texts and
    // NONE for the variation.
    const auto sparse = read<UserConnectionStatus>(R"({"userId":5,"roomId":null,"gameVariation":null})");
    EXPECT_EQ(sparse->getJsonString(), R"({"userId":5,"roomId":-1,"connected":false,"roomMinBuyIn":0,)"
                                       R"("roomMaxBuyIn":0,"tcpServerIP":"","tcpServerPort":0,"gameId":"",)"
                                       R"("gameVariation":"NONE"})");
    // An unknown name gives INVALID, which keeps it apart from a variation that wasn't sent at
    // all.
    EXPECT_EQ(read<UserConnectionStatus>(R"({"gameVariation":"?"})")->gameVariation, EGameVariation::INVALID);
}
