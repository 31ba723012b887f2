/*
 * Checks the requests that ServerRestAPI sends and how it applies the responses to the settings,
 * the wallet and the account. The fixture replaces the network with a function that records each
 * request and answers with the current status and text. Tests set these two, run a call through
 * sentBy(), which waits until the HTTP helper is idle, and then look at the recorded lines or at
 * the changed state. Many cases depend on whether the player is registered, where the id -1 stands
 * for a player who isn't.
 */
#include "app_core/account/UserDetailManager.h"
#include "app_core/http/GameHttpHelper.h"
#include "app_core/http/RestAPIAuthHandler.h"
#include "app_core/http/ServerRestAPI.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/http/HttpClient.h"
#include "tests/app_core/account/AccountTest.h"

using engine::HttpRequest;
using engine::HttpResponse;
using engine::RefPtr;
using enum ECurrency;

namespace {

// A server that sends the same response to every request, and records the requests.
class Endpoints : public AccountTest {
protected:
    Endpoints() {
        AppConfig::Ins().rest_server_base_url = "server:";
        UserDetailManager::initSharedInstance(nullptr);
        // The lock is there because requests can be answered on another thread than the test's.
        // The status and the text are read for each request, so a test can change them between
        // calls.
        engine::http().setAnswer([this](const RefPtr<HttpRequest>& request) {
            std::lock_guard lock(mutex);
            sent.push_back((request->method() == HttpRequest::POST ? "POST " : "GET ") + request->url());
            return engine::make<HttpResponse>(request, status, answer);
        });
    }
    // The answer function uses members of this fixture, so the helper is stopped before they are
    // destroyed.
    ~Endpoints() override { GameHttpHelper::inst().stop(); }

    // Returns the requests that the function causes, without the parameters that all requests end with.
    std::vector<std::string> sentBy(const std::function<void()>& call) {
        sent.clear();
        call();
        // Waits for requests that are caused by other requests too, such as a call that follows a
        // registration.
        EXPECT_TRUE(engine::testing::stepUntil([] { return GameHttpHelper::inst().isIdle(); }));
        std::vector<std::string> lines = sent;
        for (std::string& line : lines) {
            EXPECT_NE(line.find("userBillingLocale=UNKNOWN"), std::string::npos) << line;
            // Cuts the line at the first common parameter: "GET
            // server:/appconfig/getall?appID=6&..." becomes "GET server:/appconfig/getall?". A
            // line without that parameter stays whole, because find() then returns npos.
            line = line.substr(0, line.find("appID=6&"));
        }
        return lines;
    }

    ServerRestAPI& api = ServerRestAPI::getInstance();
    std::mutex mutex;
    std::vector<std::string> sent;
    std::string answer = "{}";
    int64_t status = 200;
};

} // namespace

TEST_F(Endpoints, RequestsHaveTheExpectedAddresses) {
    register_(42);
    bool told = false;
    // Only the beginning of a request is compared with the expected text, so an entry can stop
    // before a value that varies, as after "appVersion=". The parameters are expected in the order
    // of their names and with escaped values: "a b" becomes "a%20b" and "{}" becomes "%7B%7D".
    const struct {
        std::function<void()> call;
        std::string sent;
    } cases[] = {
        {[&] { api.getSaleDataFromServer(); }, "GET server:/appconfig/getactivesalesV2?"},
        {[&] { api.getCDNInfoForProfilePic("a&b"); }, "GET server:/cdn/getCDNInfoForProfilePic/?"},
        {[&] { api.saveUserCurrencyOnServer(GEMS, 50, 5, "DAILY_BONUS", {{"why", "a b"}}); },
         "POST server:/user/42/userCurrency/GEMS?balance=50&delta=5&source=DAILY_BONUS&why=a%20b&"},
        {[&] { api.sendPurchaseEventOnServer(7, 0, 99, "{}"); },
         "POST server:/user/42/submitPurchaseDetails?appVersion=99&balance=7&delta=0&receipt=%7B%7D&"},
        {[&] { api.sendPreferenceSecurityStatus("ok"); },
         "GET server:/user/42/submitPreferenceSecurityStatus?preferenceSecurityStatusString=ok&"},
        {[&] { api.reportAbuse(7, 3, 10); }, "GET server:/reportabuse/reportNewAbuse?abuseType=3&appVersion="},
        {[&] { api.admin_clearUserFromRankings(7); },
         "GET server:/adminQA/clearHackerFromLeaderboardByAdmin?appVersion="},
        {[&] { api.getAllRankingsData(); }, "GET server:/stats/rankings/getall?userId=42&"},
        {[&] { api.submitPlayAgeSignalStatus(1, 2, [&](bool success) { told = success; }); },
         "POST server:/user/42/submitPlayAgeSignalStatus?actionTaken=2&errorCode=1&"},
        {[&] { api.createOrUpdateUser("d", "", "", "f", "Ann", 8, true); }, "GET server:/user/createOrUpdateV2?"},
    };
    for (const auto& [call, expected] : cases) {
        const std::vector<std::string> lines = sentBy(call);
        ASSERT_EQ(lines.size(), 1U) << expected;
        EXPECT_EQ(lines.front().substr(0, expected.size()), expected);
    }
    EXPECT_TRUE(told);
    // The last case is the registration, and sentBy() clears the list before each call, so the
    // first entry is the uncut registration request.
    EXPECT_NE(sent.front().find("facebookId=f&id1=d&id2=&name=Ann&osType=1&profilePicId=3&profilePicId2=8&"
                                "useFacebookIdInProfilePic=1&"),
              std::string::npos);

    // Nothing is sent for an invalid player, or if the player isn't registered.
    EXPECT_TRUE(sentBy([&] { api.reportAbuse(-1, 3, 10); }).empty());
    register_(-1);
    EXPECT_TRUE(sentBy([&] {
                    api.saveUserCurrencyOnServer(GEMS, 50, 5, "", {});
                    api.submitPlayAgeSignalStatus(1, 2, [&](bool success) { told = success; });
                }).empty());
    // The flag was true before, so this also proves that the callback ran. A caller gets an answer
    // even if nothing is sent.
    EXPECT_FALSE(told);
}

TEST_F(Endpoints, FetchTheConfigurationEveryHalfHour) {
    const std::vector<std::string> all = {"GET server:/appconfig/getall?",
                                          "GET server:/appconfig/getplayagesignalpolicy?",
                                          "GET server:/appconfig/getactivesalesV2?"};
    register_(42);
    const auto check = [this] { api.checkAndFetchConfigData(); };
    EXPECT_EQ(sentBy(check), all);
    // While the server's time is unknown, every check fetches everything.
    EXPECT_EQ(sentBy(check), all);
    // While a fetch is still running, no second one is started.
    EXPECT_EQ(sentBy([&] {
                  // The ten checks run before any response is handled, so the first one's fetch is
                  // still open for the other nine.
                  for (int time = 0; time < 10; ++time)
                      check();
              }),
              all);
    AppConfig::Ins().setValueForKey("server_unix_timestamp", "1700000000000");
    // Half an hour is 1800 seconds. After 1799 nothing is due yet, and two more make 1801, which
    // is past the interval.
    engine::testing::moveClocks(1799);
    EXPECT_TRUE(sentBy(check).empty());
    engine::testing::moveClocks(2);
    EXPECT_EQ(sentBy(check), all);
}

TEST_F(Endpoints, RegisterNewPlayersFirstAndSendNothingIfBlocked) {
    register_(-1);
    EXPECT_EQ(
        sentBy([this] { api.getSaleDataFromServer(); }),
        (std::vector<std::string>{"GET server:/user/createOrUpdateV2?", "GET server:/appconfig/getactivesalesV2?"}));
    RestAPIAuthHandler& door = RestAPIAuthHandler::getInstance();
    // The block must hold for ordinary calls as well as for a login that is submitted directly.
    door.submissionsBlocked = true;
    EXPECT_TRUE(sentBy([&] {
                    api.getDataFromServerOnAppStart();
                    door.submitLoginRequest();
                }).empty());
}

TEST_F(Endpoints, ApplyAConfigurationCompletelyOrNotAtAll) {
    int updates = 0;
    const ScopedConnection counting = SignalManager::onConfigUpdateFromServer.connect([&] { ++updates; });
    // In the first case the prefix is valid, but the amount is a number instead of a string, so
    // the prefix must not be applied either. The update count adds up over the cases and therefore
    // stays 0 until the last one.
    const std::tuple<const char*, int, std::string> cases[] = {
        {R"({"facebook_prefix_for_app":"a","max_buy_in_amount":2})", 0, "v2_"},
        {R"([])", 0, "v2_"},
        {R"(no JSON)", 0, "v2_"},
        {R"({"facebook_prefix_for_app":"b","max_buy_in_amount":"2"})", 1, "b"},
    };
    for (const auto& [text, expectedUpdates, prefix] : cases) {
        answer = text;
        sentBy([this] { api.getAppConfigDataFromServer(); });
        EXPECT_EQ(updates, expectedUpdates) << text;
        EXPECT_EQ(AppConfig::Ins().facebook_prefix_for_app, prefix) << text;
    }

    std::vector<std::string> policies;
    const ScopedConnection hearing = SignalManager::onPlayAgeSignalPolicyConfigFromServer.connect(
        [&](const std::string& policy) { policies.push_back(policy); });
    // Only an object with both members is passed on. It is written anew on the way, so the spaces
    // of the response are missing in the announced text.
    for (const char* text : {"[]", R"({"error_policy":[]})", R"({ "error_policy": [], "user_status_policy": [1] })"}) {
        answer = text;
        sentBy([this] { api.getPlayAgeSignalPolicyConfigFromServer(); });
    }
    EXPECT_EQ(policies, std::vector<std::string>{R"({"error_policy":[],"user_status_policy":[1]})"});
}

TEST_F(Endpoints, ListenersAreNotifiedOfFailuresAndMayThrow) {
    register_(42);
    std::vector<bool> heard;
    // Throws if the call succeeded, because the answer "{}" has no such member. The listener is
    // then called again with false.
    const ScopedConnection rankings = api.onRankings.connect([&](const rapidjson::Document& document, bool success) {
        heard.push_back(success);
        if (success)
            document["missing"].GetInt();
    });
    const ScopedConnection sales =
        api.onSaleList.connect([](const rapidjson::Document& document) { document["missing"].GetInt(); });
    sentBy([this] { api.getAllRankingsData(); });
    sentBy([this] { api.getSaleDataFromServer(); });
    status = 500;
    sentBy([this] { api.getAllRankingsData(); });
    // The first two entries come from the first call, the success and the failure after the
    // exception, and the third comes from the status 500. The exception of the sales listener must
    // not get out of the API either.
    EXPECT_EQ(heard, (std::vector<bool>{true, false, false}));
}

TEST_F(Endpoints, RegistrationRestoresBalancesFromTheServer) {
    // The balances are in the order of the currencies array below. The id is the local one after
    // the response, and it stays -1 if the response doesn't contain any.
    struct Case {
        const char* answer;
        int64_t localBefore[5];
        int64_t after[5];
        int64_t id;
        int coinsAdopted;
    };
    constexpr ECurrency currencies[] = {COIN, GEMS, XP, BATTLE_PASS_POINTS, FAMEPOINTS};
    // A balance from the server replaces only a smaller local one: 30001 coins replace 100, but
    // 40000 don't replace 50000. If both fame balances are 0, fame is derived from the experience:
    // 12000 XP give 6000 points, while 9999 XP give none.
    const Case cases[] = {
        // 30000 coins are what a new player has, so they don't replace the local balance.
        {R"({"userId":42,"existingUser":true,"userCoinBalance":30000})", {100, 1, 1, 1, 1}, {100, 1, 1, 1, 1}, 42, 0},
        {R"({"userId":43,"userCoinBalance":30001,"userGemBalance":2,"userXPBalance":2,"userBattlePassPointsBalance":2,
             "userFamePointsBalance":2})",
         {100, 1, 1, 1, 1},
         {30001, 2, 2, 2, 2},
         43,
         1},
        {R"({"userId":44,"userCoinBalance":40000,"userGemBalance":2,"userXPBalance":2,"userFamePointsBalance":2})",
         {50000, 3, 3, 3, 3},
         {50000, 3, 3, 3, 3},
         44,
         0},
        {R"({"userId":45,"userFamePointsBalance":0})", {1, 1, 12000, 1, 0}, {1, 1, 12000, 1, 6000}, 45, 0},
        {R"({"userId":46,"userFamePointsBalance":0})", {1, 1, 9999, 1, 0}, {1, 1, 9999, 1, 0}, 46, 0},
        // Members before the malformed one are applied.
        {R"({"userId":47,"userCoinBalance":90000,"userGemBalance":"2"})", {1, 1, 1, 1, 1}, {90000, 1, 1, 1, 1}, 47, 1},
        {R"({"error":"no"})", {1, 1, 1, 1, 1}, {1, 1, 1, 1, 1}, -1, 0},
    };
    int adopted = 0;
    const ScopedConnection coins = api.onCoinsAdopted.connect([&] { ++adopted; });
    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    for (const Case& c : cases) {
        // Each case starts as an unregistered player with its own local balances, so that the
        // previous case's id and balances don't count.
        register_(-1);
        adopted = 0;
        for (size_t i = 0; i < std::size(currencies); ++i)
            wallet.setUserBalance(currencies[i], c.localBefore[i], ECurrencySource::INIT_USER_BALANCE);
        answer = c.answer;
        sentBy([this] { api.createOrUpdateUser("d", "", "", "", "", 3, true); });
        for (size_t i = 0; i < std::size(currencies); ++i)
            EXPECT_EQ(wallet.getUserBalance(currencies[i]), c.after[i])
                << c.answer << ECurrency_toString(currencies[i]);
        EXPECT_EQ(UserDetailManager::localUserId(), c.id);
        // The signal is for coins only, so a case that changes just the fame points must not raise
        // it.
        EXPECT_EQ(adopted, c.coinsAdopted) << c.answer;
    }
}

// If the server knows the device but the app has lost its data, the lobby offers to restore the old account.
TEST_F(Endpoints, DetectAKnownDeviceThatLostItsData) {
    // If the response has no coin balance, the device has lost nothing: an earlier registration succeeded, but its
    // response never arrived.
    const struct {
        // Neither a coin balance in the response nor a missing local id is enough alone. Data
        // counts as lost only if both come together, as in the last case.
        int64_t localId;
        const char* answer;
        bool hasLostData;
    } cases[] = {
        {42, R"({"userId":42,"existingUser":true,"userCoinBalance":30000})", false},
        {-1, R"({"userId":42,"existingUser":true})", false},
        {-1, R"({"userId":42,"existingUser":true,"userCoinBalance":30000})", true},
    };
    for (const auto& c : cases) {
        register_(c.localId);
        answer = c.answer;
        sentBy([this] { api.createOrUpdateUser("d", "", "", "", "", 3, true); });
        EXPECT_EQ(GameUserPreferences::Inst().didClearData(), c.hasLostData) << c.localId << c.answer;
    }
}
