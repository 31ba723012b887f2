#include "app_core/account/RankingResponse.h"
#include "app_core/account/Rankings.h"
#include "app_core/account/User.h"
#include "app_core/account/UserFullProfileInfoResponse.h"
#include "app_core/account/UserPeriodicStats.h"
#include "app_core/account/UserSelection.h"
#include "app_core/account/unused/UserKeyValueDataCollection.h"
#include "app_core/collectables/UserCollectableV2.h"
#include "app_core/settings/ProtectedSettings.h"
#include "app_core/text/Utils.h"
#include "app_core/wallet/UserCurrency.h"
#include "backend/LocalBackend.h"
#include "backend/endpoints/Endpoints.h"
#include "cmake/Places.h"
#include "engine/core/Json.h"
#include "engine/files/Files.h"
#include "engine/http/HttpClient.h"
#include "engine/testing/Testing.h"

#include <SQLiteCpp/SQLiteCpp.h>
#include <fmt/format.h>
#include <gtest/gtest.h>

namespace files = engine::files;
using engine::HttpRequest;
using engine::HttpResponse;
using engine::RefPtr;

namespace {

class Backend : public testing::Test {
protected:
    Backend() {
        engine::testing::startTest();
        engine::testing::connectNetwork();
        start(inSource("/backend/content"));
    }
    ~Backend() override { engine::http().stop(); }

    // Starts the server. A later call restarts it with the same players.
    void start(const std::string& content) {
        server.reset();
        server = std::make_unique<backend::LocalBackend>(content, files::writablePath() + "players.db");
        ASSERT_TRUE(server->start());
    }

    RefPtr<HttpResponse> ask(const std::string& method, const std::string& path, const std::string& token = "",
                             const std::vector<std::string>& headers = {}) {
        auto request = engine::make<HttpRequest>();
        request->setMethod(method == "POST"  ? HttpRequest::POST
                           : method == "PUT" ? HttpRequest::PUT
                                             : HttpRequest::GET);
        request->setUrl(server->address() + path);
        std::vector<std::string> all = headers;
        all.push_back("x-auth-token: " + token);
        request->setHeaders(all);
        RefPtr<HttpResponse> answer;
        request->setOnDone([&](engine::HttpClient*, HttpResponse* response) { answer = response; });
        engine::http().sendNow(request);
        EXPECT_TRUE(engine::testing::stepUntil([&] { return bool(answer); }));
        return answer;
    }
    rapidjson::Document json(const std::string& path, const std::string& token = "") {
        rapidjson::Document document;
        document.Parse(ask("GET", path, token)->body());
        return document;
    }

    std::string login(int64_t player, const std::string& device) {
        const auto answer = ask("POST", "/login?username=" + std::to_string(player) + "&password=" + device);
        const std::string field = "x-auth-token: ";
        const size_t start = answer->headers().find(field);
        return start == std::string::npos ? "" : answer->headers().substr(start + field.size(), 32);
    }
    int64_t registerPlayer(const std::string& device) {
        return json("/user/createOrUpdateV2?name=Ann&profilePicId2=7&id1=" + device)["userId"].GetInt64();
    }

    std::unique_ptr<backend::LocalBackend> server;
};

// Ann signs in on several phones with the same social account. Ben is her friend.
class SeveralPhones : public Backend {
protected:
    struct Phone {
        int64_t player = 0;
        std::string token;
    };

    SeveralPhones() {
        setClock();
        ben = startGame("bens-phone", "ben");
    }

    void setClock() {
        server->stop();
        server->clock().setMachineMillis([this] { return now * 1000; });
        EXPECT_TRUE(server->start());
    }

    Phone startGame(const std::string& device, const std::string& socialId = "ann", const std::string& name = "") {
        const int64_t player =
            json(fmt::format("/user/createOrUpdateV2?facebookId={}&id1={}&name={}", socialId, device, name))["userId"]
                .GetInt64();
        const Phone phone{player, login(player, device)};
        play(phone);
        return phone;
    }
    void play(const Phone& phone) {
        ask("POST", fmt::format("/user/{}/userCurrency/COIN?balance=5000", phone.player), phone.token);
    }
    // Takes over the data of the older phone.
    void restore(const Phone& older, const Phone& newer) {
        ask("GET",
            fmt::format("/user/restoreUsersDataToNewDevice?oldUserId={0}&connectedAccountId={0}&newUserId={1}",
                        older.player, newer.player),
            newer.token);
    }
    // Starts the game on a new phone, and restores the account of the older one there.
    Phone moveTo(const std::string& device, const Phone& older) {
        const Phone newer = startGame(device);
        restore(older, newer);
        return newer;
    }
    void requestFriendship(const Phone& from, const Phone& to) {
        ask("POST", fmt::format("/social/users/{}/friend-requests?toUserId={}", from.player, to.player), from.token);
    }
    void accept(const Phone& phone, const Phone& from) {
        ask("PUT", fmt::format("/social/users/{}/friend-requests/{}?action=ACCEPT", phone.player, from.player),
            phone.token);
    }
    void befriend(const Phone& one, const Phone& other) {
        requestFriendship(one, other);
        accept(other, one);
    }
    std::vector<int64_t> usersIn(const char* list, const Phone& phone) {
        std::vector<int64_t> ids;
        const auto users = json(fmt::format("/social/users/{}/{}", phone.player, list), phone.token);
        for (const auto& user : users.GetArray())
            ids.push_back(user["userId"].GetInt64());
        return ids;
    }
    std::vector<int64_t> friendsOf(const Phone& phone) { return usersIn("friends", phone); }
    std::vector<int64_t> requestsTo(const Phone& phone) { return usersIn("friend-requests", phone); }
    // Returns the accounts whose data Ann could take over on this phone.
    std::vector<int64_t> offeredOn(const Phone& phone) {
        std::vector<int64_t> ids;
        const auto answer = json("/user/getAllConnectedAccountsForRestore", phone.token);
        for (const auto& id : answer["connectedAccountIdList"].GetArray())
            ids.push_back(id.GetInt64());
        return ids;
    }
    // Returns the error, or "NONE".
    std::string enterInvitation(const Phone& guest, const Phone& inviter) {
        return json(fmt::format("/referral/users/{}/onReferralCodeEntered?referralCode={}", guest.player,
                                Utils::hashUserID(inviter.player)),
                    guest.token)["error"]
            .GetString();
    }
    // Returns how many rewards for invited friends the player gets now.
    size_t claimRewards(const Phone& phone) {
        return json(fmt::format("/referral/users/{}/claimAllSingleReferRewards", phone.player), phone.token).Size();
    }
    // Collects the rewards for invited friends one by one. Returns how many were paid.
    size_t collectRewards(const Phone& phone) {
        const std::string path = fmt::format("/referral/users/{}/", phone.player);
        size_t paid = 0;
        const auto rewards = json(path + "getAndClaimReferralReward", phone.token);
        for (const auto& reward : rewards.GetArray())
            paid += json(fmt::format("{}claimReferralReward?userReferralRewardId={}", path,
                                     reward["userReferralRewardId"].GetInt64()),
                         phone.token)
                        .Size();
        return paid;
    }
    void deleteAccount(const Phone& phone) {
        const int64_t offset = Utils::stringToInt64(ProtectedSettings::get("deletion_token_offset"));
        const std::string secret = Utils::hashUserID(phone.player + offset);
        EXPECT_TRUE(json("/user/submitUserDataDeletionRequest?secret=" + secret, phone.token)["success"].GetBool());
    }

    // In seconds since 1970.
    std::atomic<int64_t> now = 1'798'538'400;
    Phone ben;
};

} // namespace

TEST_F(Backend, ChecksAccessAndRespondsWithJson) {
    const int64_t player = registerPlayer("one");
    const std::string own = login(player, "one");
    const std::string other = login(registerPlayer("two"), "two");
    for (const backend::Endpoint* row : backend::allEndpoints()) {
        std::string path = Utils::replaceSubstring(row->path, "{player}", std::to_string(player));
        path = Utils::replaceSubstring(path, "{currency}", "COIN") + "?ofUserId=" + std::to_string(player);
        if (row->who != backend::EWho::ANYONE) {
            EXPECT_EQ(ask(row->method, path)->status(), 401) << path;
            EXPECT_EQ(ask(row->method, path, "made up")->status(), 401) << path;
        }
        if (row->who == backend::EWho::PLAYER) {
            EXPECT_EQ(ask(row->method, path, other)->status(), 403) << path;
        }
        const auto answer = ask(row->method, path, own);
        // These requests fail even with a token: a file without a name, a login without a name, and the admin
        // console's, which needs other credentials.
        const bool isRefused = path.starts_with("/login") || path.starts_with("/poker/json");
        const int status = path.starts_with("/cdn/") ? 404 : isRefused ? 401 : 200;
        EXPECT_EQ(answer->status(), status) << path;
        rapidjson::Document document;
        document.Parse(answer->body());
        const bool isFile = path.starts_with("/pages/") || path.starts_with("/resources.");
        EXPECT_EQ(document.HasParseError(), isFile) << path;
    }
    EXPECT_EQ(ask("GET", "/unknown", own)->status(), 404);
    EXPECT_TRUE(engine::testing::logged("no endpoint for GET /unknown"));
}

TEST_F(Backend, SavesPlayersAndLetsOnlyThemChangeTheirData) {
    const int64_t player = registerPlayer("one");
    const std::string id = std::to_string(player);
    std::string token = login(player, "one");
    EXPECT_EQ(login(player, "two"), "");
    EXPECT_EQ(login(0, "one"), "");
    EXPECT_NE(login(4711, "lost database"), "");
    EXPECT_EQ(registerPlayer("lost database"), 4711);
    // An id is refused if it's too high or belongs to a simulated player.
    for (const int64_t taken : {INT64_MAX, int64_t{1'000'000'000}, int64_t{900001}, int64_t{3500000}})
        EXPECT_EQ(login(taken, "a stranger"), "") << taken;
    EXPECT_EQ(registerPlayer("the next device"), 4712);

    ask("POST", "/user/" + id + "/userCurrency/GEMS?balance=50&balance=1", token);
    ask("GET", "/userCollectablesV2/" + id + "/userCollectable/add?collectableId=4002&finalCount=2", token);
    ask("GET", "/userSelection/" + id + "/addOrUpdate?selectionType=2&selectionId=2005", token);
    ask("GET", "/user/" + id + "/userPreference/update?preferenceName=ARE_STATS_PUBLIC&numericValue=0", token);
    // The server must accept long receipts.
    const std::string receipt = "?receipt=" + std::string(60'000, 'x');
    EXPECT_EQ(ask("POST", "/user/" + id + "/submitPurchaseDetails" + receipt, token)->status(), 200);
    const std::string stranger = login(registerPlayer("two"), "two");
    ask("POST", "/user/" + id + "/userCurrency/GEMS?balance=9", stranger);
    // The test can make the server fail on purpose: once with status 500, once without a response. These calls must not
    // change the balance.
    server->answerNext("/user/" + id + "/userCurrency/GEMS", 500);
    server->breakNext("/user/" + id + "/userCurrency/GEMS");
    for (const int status : {500, -1})
        EXPECT_EQ(ask("POST", "/user/" + id + "/userCurrency/GEMS?balance=8", token)->status(), status);

    start(inSource("/backend/content"));
    EXPECT_EQ(ask("GET", "/userSelection/" + id + "/getByType", token)->status(), 401);
    token = login(player, "one");
    const auto again = json("/user/createOrUpdateV2?name=Ann&profilePicId2=7&id1=one");
    EXPECT_TRUE(again["existingUser"].GetBool());
    EXPECT_EQ(again["userGemBalance"].GetInt64(), 50);
    EXPECT_FALSE(again.HasMember("userCoinBalance"));
    // A phone that sends no device id gets a new account each time.
    const auto nameless = [&] { return json("/user/createOrUpdateV2?name=Bob&id1=")["userId"].GetInt64(); };
    EXPECT_NE(nameless(), nameless());
    const auto profile = UserFullProfileInfoResponse::createFromJsonObject(
        json("/users/profile/getFullProfileInfo?ofUserId=" + id, token));
    EXPECT_EQ(profile->getUserCurrency(player, ECurrency::GEMS)->getBalance(), 50);
    EXPECT_EQ(profile->getUserCollectableV2(4002)->count, 2);
    EXPECT_EQ(profile->getUserSelection(EUserSelectionType::SELECTION_TYPE_BANNER)->selectionId, 2005);
    EXPECT_EQ(ask("GET", "/users/profile/getFullProfileInfo?ofUserId=99999", token)->status(), 404);
    EXPECT_FALSE(json("/user/" + id + "/userKeyValueData/publicStats", token)["areStatsPublic"].GetBool());
    const auto rankings = RankingResponse::createFromJsonObject(json("/stats/rankings/getall", token));
    const auto week = rankings->getRankings(EScoreDurationType::WEEKLY);
    EXPECT_GT(week->endTimeStamp, week->startTimeStamp);
    for (const int64_t listed : week->userIdList) {
        EXPECT_FALSE(rankings->getUserDetails(listed)->getName().empty());
        EXPECT_GT(rankings->getUserPeriodicStats(listed, EScoreDurationType::WEEKLY)->numMatches, 0);
    }
}

// The game resets the Battle Pass when the player returns in a new season. A reinstalled game can't know that it must.
TEST_F(Backend, ReturnsTheBattlePassOnlyInItsSeason) {
    constexpr int64_t season = 28 * 24 * 60 * 60;
    std::atomic<int64_t> now = 700 * season;
    server->stop();
    server->clock().setMachineMillis([&now] { return now * 1000; });
    ASSERT_TRUE(server->start());
    const int64_t player = registerPlayer("one");
    const std::string id = std::to_string(player);
    const std::string token = login(player, "one");
    const auto report = [&] {
        ask("POST", "/user/" + id + "/userCurrency/BATTLE_PASS_POINTS?balance=410", token);
        ask("GET", "/userCollectablesV2/" + id + "/userCollectable/add?collectableId=10101&finalCount=1", token);
    };
    const auto has = [](const std::string& answer, const char* item) {
        return answer.find(item) == std::string::npos ? 0 : 1;
    };
    // Returns how many responses have the points, and how many have the Golden Pass.
    const auto found = [&] {
        const std::string registration = ask("GET", "/user/createOrUpdateV2?id1=one")->body();
        const std::string profile = ask("GET", "/users/profile/getFullProfileInfo?ofUserId=" + id, token)->body();
        const std::string items = ask("GET", "/userCollectablesV2/" + id + "/userCollectable/getByType", token)->body();
        return std::pair(has(registration, "userBattlePassPointsBalance") + has(profile, "BATTLE_PASS_POINTS"),
                         has(profile, "10101") + has(items, "10101"));
    };
    // Older servers didn't save the season. The pass was paid for, so it stays.
    {
        backend::Records records(files::writablePath() + "players.db");
        records.keep(player, "currency", "BATTLE_PASS_POINTS", "410");
        records.keep(player, "collectableV2", "10101", "1");
    }
    EXPECT_EQ(found(), std::pair(0, 2));
    report();
    now += season - 1;
    EXPECT_EQ(found(), std::pair(2, 2));
    now += 1;
    EXPECT_EQ(found(), std::pair(0, 0));
    report();
    EXPECT_EQ(found(), std::pair(2, 2));
}

// Ann deletes her account on the first phone, which she no longer uses, and later on the third one.
TEST_F(SeveralPhones, DeletionIncludesTheOlderAccounts) {
    const Phone first = startGame("first");
    befriend(first, ben);
    const Phone second = moveTo("second", first);
    const Phone third = moveTo("third", second);
    const Phone fourth = startGame("fourth");

    deleteAccount(first);
    EXPECT_EQ(offeredOn(fourth), (std::vector{third.player, second.player}));
    deleteAccount(third);
    EXPECT_TRUE(offeredOn(fourth).empty());
    // If Ann still uses an older phone, it logs in with the deleted account's id.
    EXPECT_NE(login(second.player, "second"), "");
    EXPECT_EQ(friendsOf(ben), std::vector{fourth.player});
    deleteAccount(fourth);
    EXPECT_TRUE(friendsOf(ben).empty());
}

// Ann logs out before she sells the first phone.
TEST_F(SeveralPhones, AreOfferedAfterALogout) {
    const Phone first = startGame("first", "ann", "Ann");
    startGame("first", "", "Guest7");
    EXPECT_EQ(offeredOn(startGame("second")), std::vector{first.player});
}

// Earlier versions saved nothing about the owner of a phone that is signed in. Ann has logged out on the second one,
// and Mia on the third, where she had changed the name.
TEST_F(SeveralPhones, AreOnePersonAfterAnUpdate) {
    const Phone first = startGame("first");
    befriend(first, ben);
    const Phone second = startGame("second");
    Phone third = startGame("third");
    startGame("second", "", "Guest7");
    startGame("third", "", "Mia");
    SQLite::Database(files::writablePath() + "players.db", SQLite::OPEN_READWRITE)
        .exec(fmt::format("DELETE FROM records WHERE key = 'owner' AND player = {};"
                          "UPDATE records SET key = 'lastFacebookId' WHERE key = 'owner';"
                          "INSERT INTO records (player, kind, key, json) VALUES ({}, 'social', 'formerName', 'Ann')",
                          first.player, third.player));
    start(inSource("/backend/content"));
    setClock();
    ben.token = login(ben.player, "bens-phone");
    third.token = login(third.player, "third");
    EXPECT_EQ(friendsOf(ben), std::vector{second.player});
    EXPECT_TRUE(friendsOf(third).empty());
}

// Both phones may stay in use, so Ann's friends find her on the one where she last started the game.
TEST_F(SeveralPhones, AreOnePersonForFriends) {
    const Phone first = startGame("first");
    befriend(first, ben);
    const Phone second = moveTo("second", first);
    const auto friendsOfBen = [&](const Phone& inUse) {
        const std::string code = Utils::hashUserID(first.player);
        EXPECT_EQ(json("/user/getUserByHid/" + code, ben.token)["userId"].GetInt64(), inUse.player);
        return friendsOf(ben);
    };
    EXPECT_EQ(friendsOfBen(second), std::vector{second.player});
    EXPECT_EQ(friendsOf(first), std::vector{ben.player});
    ++now;
    startGame("first");
    EXPECT_EQ(friendsOfBen(first), std::vector{first.player});

    ask("PUT", fmt::format("/social/users/{}/friends/{}/unfriend", ben.player, first.player), ben.token);
    for (const Phone& phone : {ben, first, second})
        EXPECT_TRUE(friendsOf(phone).empty()) << phone.player;
}

// Ann gives her old phone to Mia, who signs in with her own social account and later logs out.
TEST_F(SeveralPhones, MayNowBelongToDifferentPeople) {
    const Phone first = startGame("first");
    befriend(first, ben);
    const Phone second = moveTo("second", first);
    startGame("first", "mia");
    startGame("first", "");
    EXPECT_EQ(friendsOf(ben), (std::vector{first.player, second.player}));
    deleteAccount(second);
    EXPECT_EQ(friendsOf(ben), std::vector{first.player});
}

TEST_F(SeveralPhones, TakeOverOpenFriendRequests) {
    const Phone first = startGame("first");
    const Phone chandra = startGame("chandras-phone", "chandra");
    requestFriendship(first, ben);
    requestFriendship(chandra, first);
    const Phone second = moveTo("second", first);
    accept(ben, first);
    accept(second, chandra);
    for (const Phone& phone : {first, second})
        EXPECT_EQ(friendsOf(phone), (std::vector{ben.player, chandra.player})) << phone.player;
}

// Chandra uses two phones, too. Requests are sent to the phone that was used last, or to an old code.
TEST_F(SeveralPhones, ShareFriendRequests) {
    const Phone first = startGame("first");
    const Phone second = moveTo("second", first);
    const Phone chandra = startGame("chandras-phone", "chandra");
    const Phone tablet = startGame("chandras-tablet", "chandra");
    restore(chandra, tablet);

    requestFriendship(chandra, first);
    requestFriendship(tablet, second);
    for (const Phone& phone : {first, second})
        EXPECT_EQ(requestsTo(phone), std::vector{tablet.player}) << phone.player;
    accept(second, tablet);
    for (const Phone& phone : {first, second}) {
        EXPECT_TRUE(requestsTo(phone).empty()) << phone.player;
        EXPECT_EQ(friendsOf(phone), std::vector{tablet.player}) << phone.player;
    }
    // They are friends already.
    requestFriendship(chandra, second);
    EXPECT_TRUE(requestsTo(second).empty());

    // Ann also asks Ben, instead of accepting the request.
    requestFriendship(ben, first);
    requestFriendship(second, ben);
    EXPECT_EQ(friendsOf(ben), std::vector{second.player});
    EXPECT_TRUE(requestsTo(first).empty());
}

// The backend is killed while it saves that Ann accepts the request. Her game sends the answer again.
TEST_F(SeveralPhones, AcceptAFriendRequestEvenIfTheBackendIsKilled) {
    const Phone first = startGame("first");
    requestFriendship(ben, first);
    SQLite::Database file(files::writablePath() + "players.db", SQLite::OPEN_READWRITE);
    file.exec(
        "CREATE TRIGGER kill BEFORE INSERT ON records WHEN NEW.kind = 'friends' BEGIN SELECT RAISE(ABORT, ''); END");
    accept(first, ben);
    file.exec("DROP TRIGGER kill");
    accept(first, ben);
    EXPECT_EQ(friendsOf(first), std::vector{ben.player});
}

// Simulated players wait while three of their requests are open.
TEST_F(SeveralPhones, GetOneSimulatedRequestADay) {
    constexpr int64_t day = 24 * 60 * 60;
    const Phone first = startGame("first");
    const Phone second = moveTo("second", first);
    for (const Phone& phone : {first, second})
        requestsTo(phone);
    now += 7 * day;
    EXPECT_EQ(requestsTo(first).size(), 3U);
    for (const int64_t simulated : requestsTo(first))
        accept(first, {simulated, ""});
    EXPECT_TRUE(requestsTo(second).empty());
    now += day;
    for (const Phone& phone : {first, second})
        EXPECT_EQ(requestsTo(phone).size(), 1U) << phone.player;
}

// The game stays open on the first phone while Ann looks at the second one.
TEST_F(SeveralPhones, ShowFriendsTheOneThatIsPlayedOn) {
    const Phone first = startGame("first");
    befriend(first, ben);
    const Phone second = moveTo("second", first);
    EXPECT_EQ(friendsOf(ben), std::vector{second.player});
    ++now;
    play(first);
    EXPECT_EQ(friendsOf(ben), std::vector{first.player});
}

// Ann has made a friend on the first phone since she has the second one, and also uses an older tablet.
TEST_F(SeveralPhones, KeepTheirFriendsIfAnOlderOneIsCleared) {
    const Phone tablet = startGame("tablet");
    const Phone first = moveTo("first", tablet);
    const Phone second = moveTo("second", first);
    ++now;
    startGame("first");
    befriend(first, ben);
    const Phone chandra = startGame("chandras-phone", "chandra");
    requestFriendship(chandra, first);
    const Phone dev = startGame("devs-phone", "dev");
    requestFriendship(tablet, dev);
    deleteAccount(first);
    EXPECT_EQ(friendsOf(second), std::vector{ben.player});
    EXPECT_EQ(friendsOf(ben), std::vector{second.player});
    EXPECT_EQ(requestsTo(second), std::vector{chandra.player});
    EXPECT_EQ(requestsTo(dev), std::vector{second.player});
    EXPECT_EQ(friendsOf(startGame("tablet")), std::vector{ben.player});
}

// Ann still used her first phone when she made a friend. Then she logs out and gives it to Mia, who logs in or changes
// the name.
TEST_F(SeveralPhones, KeepTheirFriendsIfAnOlderOneIsGivenAway) {
    for (const auto& [socialId, name] : {std::pair("mia", "Guest7"), std::pair("", "Mia")}) {
        const std::string device = fmt::format("{}-{}-", socialId, name);
        const Phone first = startGame(device + "first", "ann", "Ann");
        const Phone second = startGame(device + "second", "ann", "Ann");
        restore(first, second);
        ++now;
        startGame(device + "first", "ann", "Ann");
        befriend(ben, first);
        startGame(device + "first", "", "Guest7");
        startGame(device + "first", socialId, name);
        EXPECT_EQ(friendsOf(second), std::vector{ben.player}) << device;
    }
}

// Ann has made a friend on the second phone. The first one, on which she is still signed in, gets another name.
TEST_F(SeveralPhones, KeepTheirFriendsAfterANewName) {
    const Phone first = startGame("first", "ann", "Ann");
    const Phone second = startGame("second", "ann", "Ann");
    restore(first, second);
    befriend(ben, second);
    startGame("first", "ann", "Annie");
    EXPECT_EQ(friendsOf(first), std::vector{ben.player});
}

// The request was sent from the first phone, whose account stays without a name.
TEST_F(SeveralPhones, WithdrawTheirFriendRequestsIfDeleted) {
    const Phone first = startGame("first");
    requestFriendship(first, ben);
    const Phone second = moveTo("second", first);
    deleteAccount(second);
    EXPECT_TRUE(requestsTo(ben).empty());
    startGame("first");
    EXPECT_TRUE(requestsTo(ben).empty());
}

TEST_F(SeveralPhones, AreAllDeletedOnTheNewest) {
    const Phone third = moveTo("third", moveTo("second", startGame("first")));
    deleteAccount(third);
    EXPECT_TRUE(offeredOn(startGame("fourth")).empty());
}

// Ann signs in on a tablet, but starts from scratch there. Later, she does so again, and moves to a second phone.
TEST_F(SeveralPhones, StayIfTheirDataWasNotRestored) {
    const Phone first = startGame("first");
    befriend(first, ben);
    deleteAccount(startGame("tablet"));
    EXPECT_EQ(friendsOf(ben), std::vector{first.player});
    const Phone tablet = startGame("tablet");
    deleteAccount(moveTo("second", first));
    EXPECT_EQ(friendsOf(ben), std::vector{tablet.player});
}

// Ann has returned to her first phone.
TEST_F(SeveralPhones, MayBeRestoredFromEachOther) {
    const Phone first = startGame("first");
    const Phone second = moveTo("second", first);
    restore(second, first);
    deleteAccount(second);
    const Phone third = startGame("third");
    EXPECT_EQ(offeredOn(third), std::vector{first.player});
    restore(first, third);
    restore(third, first);
    deleteAccount(first);
    EXPECT_TRUE(offeredOn(startGame("fourth")).empty());
}

// Mia plays on Ann's old phone, and hasn't changed anything that could tell them apart.
TEST_F(SeveralPhones, KeepTheirProgressIfTheNewestIsCleared) {
    Phone first = startGame("first", "ann", "Ann");
    befriend(first, ben);
    const Phone second = moveTo("second", first);
    ++now;
    play(first);
    EXPECT_EQ(enterInvitation(startGame("devs-phone", "dev"), first), "NONE");
    ask("GET", fmt::format("/userCollectablesV2/{}/userCollectable/add?collectableId=4002&finalCount=2", first.player),
        first.token);
    ask("GET",
        fmt::format("/user/{}/userPreference/update?preferenceName=ARE_STATS_PUBLIC&numericValue=0", first.player),
        first.token);
    deleteAccount(second);
    first.token = login(first.player, "first");
    const auto profile = json(fmt::format("/users/profile/getFullProfileInfo?ofUserId={}", first.player), first.token);
    EXPECT_STREQ(profile["user"]["name"].GetString(), "");
    EXPECT_EQ(profile["userCurrencies"].Size(), 1U);
    EXPECT_EQ(profile["userCollectablesV2"].Size(), 1U);
    const auto stats = json(fmt::format("/user/{}/userKeyValueData/publicStats", first.player), ben.token);
    EXPECT_FALSE(stats["areStatsPublic"].GetBool());
    EXPECT_EQ(claimRewards(first), 1U);
    EXPECT_TRUE(friendsOf(ben).empty());
    EXPECT_TRUE(offeredOn(startGame("third")).empty());
    EXPECT_EQ(json("/user/getUserByHid/" + Utils::hashUserID(first.player), ben.token)["userId"].GetInt64(), 0);
}

// Ann's second phone now belongs to Mia.
TEST_F(SeveralPhones, AreOnePersonEvenIfTheOneBetweenWasGivenAway) {
    const Phone first = startGame("first");
    befriend(first, ben);
    const Phone second = moveTo("second", first);
    const Phone third = moveTo("third", second);
    startGame("second", "mia");
    EXPECT_EQ(friendsOf(ben), (std::vector{third.player, second.player}));
    deleteAccount(third);
    // Somebody goes on playing on the first phone, without a social login.
    ++now;
    startGame("first", "");
    EXPECT_EQ(friendsOf(ben), std::vector{second.player});
    EXPECT_TRUE(friendsOf({first.player, login(first.player, "first")}).empty());
}

// Ann's second phone now belongs to Mia, who deletes her account. A stranger then logs in with its id. Mia's game does
// so, too, if the response to the deletion is lost.
TEST_F(SeveralPhones, AreOnePersonEvenIfTheOneBetweenIsDeleted) {
    const Phone first = startGame("first");
    befriend(first, ben);
    const Phone second = moveTo("second", first);
    const Phone third = moveTo("third", second);
    deleteAccount(startGame("second", "mia"));
    EXPECT_EQ(friendsOf(ben), std::vector{third.player});
    EXPECT_TRUE(friendsOf({second.player, login(second.player, "strangers-phone")}).empty());
    EXPECT_EQ(friendsOf(ben), std::vector{third.player});
    deleteAccount(third);
    EXPECT_TRUE(friendsOf(ben).empty());
}

// Mia gets Ann's old phone. She never signs in with a social account, but changes the name.
TEST_F(SeveralPhones, BelongToSomebodyElseAfterANewName) {
    const Phone first = startGame("first", "ann", "Ann");
    befriend(first, ben);
    const Phone second = startGame("second", "ann", "Guest5");
    restore(first, second);
    startGame("second", "ann", "Ann");
    startGame("second", "ann", "Anna");
    // A logout changes the name, too.
    startGame("first", "", "Guest7");
    EXPECT_EQ(friendsOf(ben), std::vector{second.player});

    startGame("first", "", "Mia");
    EXPECT_EQ(friendsOf(ben), (std::vector{first.player, second.player}));
    befriend(second, first);
    EXPECT_EQ(friendsOf(second), (std::vector{ben.player, first.player}));
    deleteAccount(second);
    EXPECT_EQ(friendsOf(ben), std::vector{first.player});
}

// Robin had chosen the name "Ace" in the game, so it stays after the logout. Then Mia gets the old phone.
TEST_F(SeveralPhones, BelongToSomebodyElseAfterAChosenName) {
    const Phone first = startGame("first", "robin", "Robin");
    startGame("first", "robin", "Ace");
    const Phone second = startGame("second", "robin", "Robin");
    startGame("first", "", "Ace");
    startGame("first", "", "Mia");
    befriend(ben, first);
    EXPECT_TRUE(friendsOf(second).empty());
    deleteAccount(second);
    EXPECT_EQ(friendsOf(first), std::vector{ben.player});
}

// Ann is signed in on both phones, and has another name on each.
TEST_F(SeveralPhones, AreOnePersonWhateverTheirNames) {
    const Phone first = startGame("first", "ann", "Ann");
    befriend(first, ben);
    const Phone second = startGame("second", "ann", "Ann");
    restore(first, second);
    startGame("second", "ann", "Anna");
    startGame("first", "ann", "Anm");
    EXPECT_EQ(friendsOf(ben), std::vector{second.player});
    ++now;
    startGame("first", "ann", "Annie");
    EXPECT_EQ(friendsOf(ben), std::vector{first.player});
    deleteAccount(second);
    EXPECT_TRUE(friendsOf(ben).empty());
    EXPECT_TRUE(offeredOn(startGame("third")).empty());
}

// Ann changes her name on both phones, first on the old one. Later, she changes it on the new one only.
TEST_F(SeveralPhones, AreOnePersonAfterTheSameNewName) {
    const Phone first = startGame("first", "ann", "Ann");
    befriend(first, ben);
    const Phone second = startGame("second", "ann", "Ann");
    restore(first, second);
    startGame("first", "ann", "Anna");
    ++now;
    startGame("second", "ann", "Anna");
    startGame("second", "ann", "Zoe");
    EXPECT_EQ(friendsOf(ben), std::vector{second.player});
}

// The game was open on the first phone when Ann deleted her account on the second one, and logs in again. It sends the
// name when it starts.
TEST_F(SeveralPhones, AreHiddenWhileTheyHaveNoName) {
    Phone first = startGame("first");
    const Phone second = moveTo("second", first);
    deleteAccount(second);
    first.token = login(first.player, "first");
    const Phone chandra = startGame("chandras-phone", "chandra");
    requestFriendship(first, ben);
    befriend(chandra, first);
    EXPECT_EQ(friendsOf(first), std::vector{chandra.player});
    EXPECT_TRUE(requestsTo(ben).empty());
    EXPECT_TRUE(friendsOf(chandra).empty());
    for (int i = 0; i < 100; ++i)
        server->takeTournament(fmt::format(
            R"({{"gameId":"SITNGO","minBuyIn":100000,"userRoomStats":[{{"userId":{},"rank":1}}]}})", first.player));
    const std::string rankings = ask("GET", "/stats/rankings/getall", ben.token)->body();
    EXPECT_EQ(rankings.find(fmt::format(R"("userId":{},)", first.player)), std::string::npos);
    startGame("first");
    EXPECT_EQ(requestsTo(ben), std::vector{first.player});
    EXPECT_EQ(friendsOf(chandra), std::vector{first.player});
}

// Ann has sent an invitation from the first phone.
TEST_F(SeveralPhones, GetTheRewardForAnInvitationFromADeletedOne) {
    const Phone first = startGame("first");
    const Phone second = moveTo("second", first);
    deleteAccount(first);
    // The response is lost, so the game logs in and deletes the account again.
    deleteAccount({first.player, login(first.player, "first")});
    EXPECT_EQ(enterInvitation(ben, first), "NONE");
    EXPECT_EQ(json(fmt::format("/referral/users/{}/getAndClaimReferralReward", second.player), second.token).Size(),
              2U);
}

// Ann has invited Ben and Dev from the first phone. Ben accepts before she has the second one, and Dev later. She gets
// all chips on the second phone, since she hasn't collected them before. The first one may be lost.
TEST_F(SeveralPhones, GetTheRewardForAnInvitationFromAnOlderOne) {
    const Phone first = startGame("first");
    EXPECT_EQ(enterInvitation(ben, first), "NONE");
    EXPECT_EQ(json(fmt::format("/referral/users/{}/getAndClaimReferralReward", first.player), first.token).Size(), 2U);
    const Phone second = moveTo("second", first);
    EXPECT_EQ(collectRewards(second), 2U) << "one for the friend, and one for the first";
    EXPECT_EQ(collectRewards(first), 0U);
    EXPECT_EQ(enterInvitation(startGame("devs-phone", "dev"), first), "NONE");
    EXPECT_EQ(collectRewards(first), 0U);
    EXPECT_EQ(collectRewards(second), 1U);
}

// Ann has invited two friends from each of two phones. Together, they bring the chips for three friends, but only once:
// not again on the first phone or on a third one, even if she deletes the account that got them.
TEST_F(SeveralPhones, GetOneRewardForThreeFriendsWhoWereInvitedFromAllOfThem) {
    const Phone first = startGame("first");
    const Phone second = startGame("second");
    for (const Phone& phone : {first, second}) {
        now += 60;
        play(phone);
        for (const char* guest : {"dev", "eve"}) {
            const std::string device = fmt::format("{}-{}", guest, phone.player);
            EXPECT_EQ(enterInvitation(startGame(device, device), phone), "NONE");
        }
        EXPECT_EQ(collectRewards(phone), 3U) << "one for each friend, and one for the first";
    }
    restore(first, second);
    EXPECT_EQ(collectRewards(second), 1U);
    const Phone third = moveTo("third", first);
    deleteAccount(second);
    for (const Phone& phone : {startGame("first"), third}) {
        now += 60;
        play(phone);
        const std::string device = fmt::format("fay-{}", phone.player);
        EXPECT_EQ(enterInvitation(startGame(device, device), phone), "NONE");
        EXPECT_EQ(collectRewards(phone), 1U) << "for the friend";
    }
}

// Unreadable codes decode to -1. The owner of player 1's deleted account is saved under this id. That player is Ben.
TEST_F(SeveralPhones, AreNotFoundByWrongCodes) {
    const Phone tablet = startGame("bens-tablet", "ben");
    restore(ben, tablet);
    deleteAccount(ben);
    const Phone ann = startGame("anns-phone");
    EXPECT_EQ(json("/user/getUserByHid/typo", ann.token)["userId"].GetInt64(), 0);
    const auto answer =
        json(fmt::format("/referral/users/{}/onReferralCodeEntered?referralCode=typo", ann.player), ann.token);
    EXPECT_STREQ(answer["error"].GetString(), "WRONG_CODE");
}

// Ben has invited Ann. She is only one new player, however many phones she has.
TEST_F(SeveralPhones, BringOneRewardForAnInvitation) {
    const Phone first = startGame("first");
    EXPECT_EQ(enterInvitation(first, ben), "NONE");
    EXPECT_EQ(claimRewards(ben), 1U);
    // She can also do this before she restores the account there, or never restore it.
    const Phone second = startGame("second");
    EXPECT_EQ(enterInvitation(second, ben), "ALREADY_ENTERED_ANOTHER_CODE");
    restore(first, second);
    EXPECT_EQ(enterInvitation(second, ben), "ALREADY_ENTERED_ANOTHER_CODE");
    // The first phone's account stays.
    deleteAccount(second);
    enterInvitation(startGame("first"), ben);
    EXPECT_EQ(claimRewards(ben), 0U);

    const Phone tablet = startGame("bens-tablet", "ben");
    EXPECT_EQ(enterInvitation(tablet, ben), "WRONG_CODE");
    restore(ben, tablet);
    EXPECT_EQ(enterInvitation(tablet, ben), "WRONG_CODE");
}

// Ann accepts Ben's invitation on one of two phones, and then deletes the account on one of them.
TEST_F(SeveralPhones, BringNoSecondRewardAfterADeletion) {
    for (const bool isEnteredOnNewer : {true, false}) {
        const std::string device = fmt::format("{}-", isEnteredOnNewer);
        const Phone first = startGame(device + "first", device);
        const Phone second = startGame(device + "second", device);
        restore(first, second);
        EXPECT_EQ(enterInvitation(isEnteredOnNewer ? second : first, ben), "NONE");
        deleteAccount(isEnteredOnNewer ? second : first);
        EXPECT_EQ(enterInvitation(startGame(device + (isEnteredOnNewer ? "first" : "second"), device), ben),
                  "ALREADY_ENTERED_ANOTHER_CODE");
    }
}

// If the backend's database was lost, players log in with their old ids. Others could do so with a deleted one.
TEST_F(SeveralPhones, AreNotSharedWithWhoeverNamesADeletedAccount) {
    const Phone first = startGame("first");
    befriend(first, ben);
    const Phone second = moveTo("second", first);
    deleteAccount(first);
    ++now;
    const Phone stranger{first.player, login(first.player, "strangers-phone")};
    EXPECT_EQ(startGame("strangers-phone", "").player, first.player);
    EXPECT_TRUE(friendsOf(stranger).empty());
    EXPECT_EQ(friendsOf(ben), std::vector{second.player});
}

// Each phone pays the reward for its own place, so the tournaments of several phones aren't added up.
TEST_F(SeveralPhones, HaveOnePlaceInARanking) {
    const Phone first = startGame("first");
    const Phone second = moveTo("second", first);
    for (int i = 0; i < 100; ++i)
        server->takeTournament(fmt::format(
            R"({{"gameId":"SITNGO","minBuyIn":100000,"userRoomStats":[{{"userId":{},"rank":1}},{{"userId":{},"rank":2}},{{"userId":{},"rank":3}}]}})",
            first.player, second.player, ben.player));
    const auto leadersFor = [&](const Phone& phone) {
        const auto answer = json("/stats/rankings/getall", phone.token);
        const auto& ids = answer["rankingsMap"]["DAILY"]["userIdList"];
        return std::pair(ids[0].GetInt64(), ids[1].GetInt64());
    };
    EXPECT_EQ(leadersFor(ben), std::pair(first.player, ben.player));
    EXPECT_EQ(leadersFor(first), std::pair(first.player, ben.player));
    EXPECT_EQ(leadersFor(second), std::pair(second.player, ben.player));
}

TEST_F(Backend, RealPlayersAppearInTheRankings) {
    const int64_t ann = registerPlayer("one");
    const int64_t ben = registerPlayer("two");
    // The players finish enough tournaments to lead the ranking.
    for (int i = 0; i < 100; ++i)
        server->takeTournament(R"({"gameId":"SITNGO","minBuyIn":100000,"userRoomStats":[{"userId":)" +
                               std::to_string(ann) + R"(,"rank":1},{"userId":)" + std::to_string(ben) +
                               R"(,"rank":2},{"userId":3500001,"rank":1}]})");
    const auto rankings = RankingResponse::createFromJsonObject(json("/stats/rankings/getall", login(ben, "two")));
    const std::vector<int64_t> listed = rankings->getRankings(EScoreDurationType::DAILY)->userIdList;
    ASSERT_GT(listed.size(), 2U);
    EXPECT_EQ(std::vector(listed.begin(), listed.begin() + 2), (std::vector{ann, ben}));
}

// Friends would see the social account's picture instead of the one that the player has chosen.
TEST_F(Backend, RevealsTheSocialAccountOnlyForItsPicture) {
    for (const bool isShown : {true, false}) {
        const int64_t player = json(fmt::format("/user/createOrUpdateV2?id1=one&facebookId=1007"
                                                "&useFacebookIdInProfilePic={:d}",
                                                isShown))["userId"]
                                   .GetInt64();
        const auto user = json("/user/getUserByHid/" + Utils::hashUserID(player), login(player, "one"));
        EXPECT_STREQ(user["facebookId"].GetString(), isShown ? "1007" : "");
    }
}

TEST_F(Backend, RejectsRequestsFromWebPages) {
    const std::pair<const char*, int> cases[] = {
        {"Host: 127.0.0.1", 200},
        {"Host: localhost:18080", 200},
        {"Host: example.org", 403},
        {"Host: 127.0.0.1.example.org", 403},
        {"Origin: https://example.org", 403},
        {"Origin: null", 403},
        {"Sec-Fetch-Site: cross-site", 403},
        {"Sec-Fetch-Site: none", 403},
    };
    for (const auto& [header, status] : cases)
        EXPECT_EQ(ask("GET", "/user/createOrUpdateV2?id1=x", "", {header})->status(), status) << header;
    // The game opens these in the browser.
    EXPECT_EQ(ask("GET", "/pages/privacypolicy", "", {"Sec-Fetch-Site: none"})->status(), 200);
    EXPECT_EQ(ask("GET", "/pages/privacypolicy", "", {"Sec-Fetch-Site: cross-site"})->status(), 403);
    // The server records calls only if a test has called recordCalls().
    EXPECT_TRUE(server->calls().empty());
}

TEST_F(Backend, ReplacesADamagedFileButNotALockedOne) {
    const std::string file = files::writablePath() + "players.db";
    int64_t player = 0;
    // The number of undamaged bytes at the start of the file.
    for (const size_t sound : {size_t{0}, size_t{4096}}) {
        server.reset();
        {
            backend::Records records(file);
            for (int i = 0; i < 500; ++i)
                records.addPlayer("device " + std::to_string(i));
        }
        std::string bytes = files::readText(file);
        ASSERT_GT(bytes.size(), 8192U);
        for (size_t i = sound; i < bytes.size(); ++i)
            bytes[i] = static_cast<char>(i * 31 + i / 7);
        ASSERT_TRUE(files::writeText(file, bytes));

        start(inSource("/backend/content"));
        EXPECT_EQ(files::sizeOf(file + ".damaged"), std::ssize(bytes)) << sound;
        registerPlayer("first");
        player = registerPlayer("second");
        start(inSource("/backend/content"));
        EXPECT_EQ(registerPlayer("second"), player) << sound;
    }

    server.reset();
    {
        SQLite::Database other(file, SQLite::OPEN_READWRITE);
        other.exec("PRAGMA locking_mode = EXCLUSIVE; BEGIN EXCLUSIVE; COMMIT");
        start(inSource("/backend/content"));
        EXPECT_NE(registerPlayer("second"), player);
    }
    start(inSource("/backend/content"));
    EXPECT_EQ(registerPlayer("second"), player);
}

TEST_F(Backend, PublishesOnlyFilesInItsContentFolder) {
    const std::string root = files::writablePath() + "content";
    const auto write = [&](const std::string& path, const std::string& text) {
        files::makeDirectory(Utils::getDirectoryPathFromFilePath(root + "/" + path));
        ASSERT_TRUE(files::writeText(root + "/" + path, text));
    };
    write("appconfig.json", R"({"number": 5000000000, "flag": true, "text": "a\"b"})");
    write("features/GOOD.json", R"({"isActive": true})");
    write("features/BAD.json", "{\n  \"isActive\": true,\n  oops\n}");
    write("files/cdn_others/a b.png", "picture");
    write("files/pack/inner/x.txt", "x");
    write("secret.json", R"({"for": "nobody"})");
    start(root);

    const auto config = json("/appconfig/getall");
    EXPECT_EQ(std::string(config["server_unix_timestamp"].GetString()).substr(0, 8), "17000000");
    EXPECT_EQ(config["cdn_base_url_v2"].GetString(), server->address() + "/content/");
    EXPECT_STREQ(config["number"].GetString(), "5000000000");
    EXPECT_STREQ(config["flag"].GetString(), "true");
    EXPECT_STREQ(config["text"].GetString(), "a\"b");

    const std::string token = login(1, "one");
    const std::pair<const char*, const char*> features[] = {
        {"GOOD", R"({"isActive":true})"}, {"BAD", "{}"}, {"MISSING", "{}"}, {"../secret", "{}"}};
    for (const auto& [name, text] : features)
        EXPECT_EQ(ask("GET", "/genericfeatureconfig/getconfig?featureName=" + std::string(name), token)->body(), text);
    EXPECT_TRUE(engine::testing::logged("features/BAD.json:3: "));

    EXPECT_EQ(ask("GET", "/content/cdn_others/a%20b.png")->body(), "picture");
    for (const std::string path :
         {"/content/missing.png", "/content/../secret.json", "/content/%2e%2e/secret.json", "/content//etc/passwd",
          "/content/cdn_others", "/content/missing.zip", "/content/...zip"})
        EXPECT_EQ(ask("GET", path)->status(), 404) << path;
    EXPECT_EQ(
        json("/cdn/getCDNInfoForCollectableImage/?collectableImagePath=cdn_others/a%20b.png")["cdnURL"].GetString(),
        server->address() + "/content/cdn_others/a%20b.png");

    // The version of a package changes when one of its files does.
    const std::string version = ask("GET", "/content/pack.version")->body();
    EXPECT_EQ(ask("GET", "/content/pack.version")->body(), version);
    EXPECT_TRUE(ask("GET", "/content/pack.zip")->body().starts_with("PK"));
    write("files/pack/inner/x.txt", "y");
    EXPECT_NE(ask("GET", "/content/pack.version")->body(), version);
}

TEST_F(Backend, RefusesToStartOnAUsedPort) {
    backend::LocalBackend second(inSource("/backend/content"));
    EXPECT_FALSE(second.start(server->port()));
    EXPECT_TRUE(second.start());
    EXPECT_NE(second.port(), server->port());
    const int port = second.port();
    second.stop();
    EXPECT_TRUE(second.start(port));
}
