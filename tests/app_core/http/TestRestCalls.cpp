/*
 * Sends REST calls to a simulated backend and checks which requests arrive there and how each call
 * ends. A table of scripts drives one parameterized test, which queues the scripted answers, sends
 * the calls wave by wave, and then compares the requests and outcomes with the script. The other
 * tests go through restCall and cover callbacks that throw, the pause between logins, and players
 * who have no id yet. Answers have to be queued before the calls that they are meant for.
 */
#include "app_core/http/RestAPIAuthHandler.h"
#include "app_core/http/RestCall.h"
#include "app_core/text/Utils.h"
#include "tests/app_core/http/BackendTest.h"

using engine::HttpResponse;

namespace {

constexpr const char* rankings = "/stats/rankings/getall";
constexpr const char* abuse = "/reportabuse/reportNewAbuse";
constexpr const char* login = "/login";

// One scenario for RestCalls. A request without a scripted answer gets the backend's normal
// response, which is why the login succeeds in scripts that don't mention it.
struct Script {
    const char* name;
    int maxRetries;
    // Simulated responses of the backend: path and status, or 0 to close the connection.
    std::vector<std::pair<const char*, int>> answers;
    std::string body;
    // Each group of calls is sent after the previous one is complete.
    std::vector<std::vector<const char*>> waves;
    // The paths that the backend received, with "+" if there was a token.
    std::string seen;
    std::vector<std::string> outcomes;
};

// GoogleTest prints parameters with this operator, so a failure shows the script's name instead of
// the bytes of the struct.
std::ostream& operator<<(std::ostream& out, const Script& script) {
    return out << script.name;
}

std::vector<std::pair<const char*, int>> times(int count, const char* path, int status) {
    return std::vector<std::pair<const char*, int>>(static_cast<size_t>(count), {path, status});
}

// With 4 retries, a call that keeps getting 401 is sent five times, with four logins in between.
// With 0 retries it is sent once and no login follows. Nine scripted refusals are more than a
// script uses up, so the normal response can't slip in. An abuse call with an outcome of 401 that
// is absent from the expected requests was given up without being sent.
const Script scripts[] = {
    {"FirstCallTriggersALogin", 4, {}, "", {{rankings}}, "rankings login rankings+", {"rankings ok"}},
    {"LoginIsSentBeforeQueuedCalls",
     4,
     {},
     "",
     {{rankings, abuse}, {abuse}},
     "rankings login rankings+ abuse+ abuse+",
     {"rankings ok", "abuse ok", "abuse ok"}},
    {"AllCallsFailIfEveryLoginFails",
     4,
     times(9, login, 401),
     "",
     {{rankings}, {abuse}},
     "rankings login rankings login rankings login rankings login rankings",
     {"rankings 401", "abuse 401"}},
    {"OtherCallsSucceedAfterAForbiddenOne",
     4,
     times(9, rankings, 401),
     "",
     {{rankings, abuse}},
     "rankings login rankings+ login rankings+ login rankings+ login rankings+ abuse+",
     {"rankings 401", "abuse ok"}},
    {"NoLoginIfRetriesAreDisabled", 0, {}, "", {{rankings}, {abuse}}, "rankings", {"rankings 401", "abuse 401"}},
    {"BodyIsNotJson", 4, {{rankings, 200}}, "<html>", {{rankings}}, "rankings", {"rankings no object"}},
    {"BodyIsNestedTooDeeply",
     4,
     {{rankings, 200}},
     R"({"deep":)" + std::string(150'000, '[') + std::string(150'000, ']') + "}",
     {{rankings}},
     "rankings",
     {"rankings no object"}},
    {"ServerError", 4, {{rankings, 500}}, "{}", {{rankings}}, "rankings", {"rankings 500"}},
    {"BrokenConnection", 4, {{rankings, 0}}, "", {{rankings}}, "rankings", {"rankings -1"}},
};

class RestCalls : public BackendTest, public testing::WithParamInterface<Script> {
protected:
    // Compares only the beginning of the path, because a received address can go on with
    // parameters. Other paths are cut to the five characters after the slash, which turns "/login"
    // into "login".
    static std::string shortName(const std::string& path) {
        return path.starts_with(rankings) ? "rankings" : path.starts_with(abuse) ? "abuse" : path.substr(1, 5);
    }

    void submit(const char* path) {
        auto request = engine::make<ZvTxHttpRequest>(EHttpRequestType::REST);
        request->setMethod(ZvTxHttpRequest::GET);
        request->baseUrl = backend.address() + path;
        const std::string name = shortName(path);
        // The callback only compares this pointer with the request in the response and doesn't
        // dereference it, so it needn't keep the request alive.
        const auto* expected = request.get();
        RestAPIAuthHandler::getInstance().submitRequest(
            request,
            [=, this](const rapidjson::Document& document, HttpResponse*) {
                outcomes.push_back(name + (document.IsObject() ? " ok" : " no object"));
            },
            [=, this](const rapidjson::Document& document, HttpResponse* response) {
                // A failed call passes a null document but still has a response, whose status is
                // -1 if the connection broke.
                EXPECT_TRUE(document.IsNull());
                EXPECT_EQ(response->request(), expected);
                outcomes.push_back(name + " " + std::to_string(response->status()));
            });
    }

    std::vector<std::string> outcomes;
};

} // namespace

TEST_P(RestCalls, GetExactlyOneCallback) {
    const Script& script = GetParam();
    AppConfig::Ins().rest_401_max_retries = script.maxRetries;
    for (const auto& [path, status] : script.answers) {
        if (status == 0)
            backend.breakNext(path);
        else
            backend.answerNext(path, status, script.body);
    }
    for (const auto& wave : script.waves) {
        // No callback may run before submit() has returned, so the count must still be the same
        // after the whole wave is sent.
        const size_t before = outcomes.size();
        for (const char* path : wave)
            submit(path);
        EXPECT_EQ(outcomes.size(), before);
        settle();
        // If the app has given up a call, it reports the failure one frame later.
        engine::testing::step();
    }
    std::vector<std::string> seen;
    // Logins are listed without a plus even if they carry a token, so the scripts don't depend on
    // that.
    for (const auto& call : backend.calls())
        seen.push_back(shortName(call.address) + (call.token.empty() || call.address.starts_with(login) ? "" : "+"));
    EXPECT_EQ(Utils::join(seen, " "), script.seen);
    EXPECT_EQ(outcomes, script.outcomes);
}

INSTANTIATE_TEST_SUITE_P(, RestCalls, testing::ValuesIn(scripts),
                         [](const auto& tested) { return std::string(tested.param.name); });

TEST_F(BackendTest, RestCallReportsWrongMethodsAndExceptions) {
    // The backend accepts balances only by POST.
    const std::string path = "/user/42/userCurrency/COIN";
    for (const auto& [method, works] : {std::pair{engine::HttpRequest::GET, false},
                                        {engine::HttpRequest::POST, true},
                                        {engine::HttpRequest::PUT, false}}) {
        std::vector<bool> outcomes;
        restCall(method, "balance", path, {}, [&](const rapidjson::Document&, bool ok) { outcomes.push_back(ok); });
        settle();
        // The comparison covers the number of callbacks too: one for each method, whether it works
        // or not.
        EXPECT_EQ(outcomes, std::vector{works}) << method;
    }

    std::vector<bool> outcomes;
    // If the callback throws on success, it is called a second time with false. A callback must
    // therefore cope with a failure after it has already started to handle a success.
    restCall(engine::HttpRequest::POST, "balance", path, {}, [&](const rapidjson::Document&, bool ok) {
        outcomes.push_back(ok);
        if (ok)
            throw std::logic_error("a member is missing");
    });
    settle();
    EXPECT_EQ(outcomes, (std::vector{true, false}));
}

TEST_F(BackendTest, LoginsAreRetriedAfterAPause) {
    // Returns false both for a reported failure and for a call that got no callback at all. The
    // additional step gives a call that was given up the frame it needs to report.
    const auto works = [] {
        bool isAnswered = false;
        restCall(engine::HttpRequest::GET, "rankings", rankings, {},
                 [&](const rapidjson::Document&, bool ok) { isAnswered = ok; });
        settle();
        engine::testing::step();
        return isAnswered;
    };
    for (int i = 0; i < 4; ++i)
        backend.answerNext(login, 401);
    EXPECT_FALSE(works());
    EXPECT_FALSE(works()) << "after too many failures, the app must pause its logins";
    // The test allows the pause to last at most 31 seconds, after which a call must log in and
    // succeed again.
    engine::testing::moveClocks(31);
    EXPECT_TRUE(works());
}

TEST_F(BackendTest, PlayersWithoutAnIdAreRegisteredBeforeTheLogin) {
    register_(-1);
    // A registration that fails is repeated by the next call that needs the id.
    backend.breakNext("/user/createOrUpdateV2");
    // Together with the broken connection, two registrations in a row fail, and the call must
    // still succeed in the end.
    backend.answerNext("/user/createOrUpdateV2", 401);
    bool isAnswered = false;
    restCall(engine::HttpRequest::GET, "rankings", rankings, {},
             [&](const rapidjson::Document&, bool ok) { isAnswered = ok; });
    settle();
    EXPECT_TRUE(isAnswered);
    EXPECT_GT(UserDetailManager::localUserId(), 0);
    // An address with the id -1 would mean that a login was sent before the registration had
    // supplied the real id.
    for (const auto& call : backend.calls())
        EXPECT_EQ(call.address.find("username=-1"), std::string::npos);
}

// On a slow network, the first calls of a new player would otherwise have to wait for all registrations.
TEST_F(BackendTest, NewPlayersAreRegisteredOnce) {
    register_(-1);
    // All three calls need the id at the same time, and they must share one registration instead
    // of starting one each.
    for (int i = 0; i < 3; ++i)
        restCall(engine::HttpRequest::GET, "rankings", rankings, {}, [](const rapidjson::Document&, bool) {});
    settle();
    EXPECT_EQ(std::ranges::count_if(
                  backend.calls(), [](const auto& call) { return call.address.starts_with("/user/createOrUpdateV2"); }),
              1);
}

TEST_F(BackendTest, ScreensOfFriendsDoNotWaitForOtherData) {
    const std::string config = "/genericfeatureconfig/getconfig";
    // Runs once for a player who still has to be registered and once for a registered one, because
    // the expected order of the answers differs.
    for (const int64_t player : {int64_t{-1}, playerId}) {
        register_(player);
        backend.hold(config);
        std::vector<std::string> answered;
        // The callback copies the path, since the loop variable is gone by the time the answer
        // arrives.
        for (const std::string& path : {config, std::string(rankings), std::string("/social/users/42/friends")})
            restCall(engine::HttpRequest::GET, "any", path, {},
                     [&answered, path](const rapidjson::Document&, bool) { answered.push_back(path); });
        // The configuration is released only after the backend has received a call, so the hold
        // has a chance to influence the order.
        ASSERT_TRUE(engine::testing::stepUntil([this] { return !backend.calls().empty(); }));
        backend.letGo(config);
        settle();
        ASSERT_EQ(answered.size(), 3U);
        // For a registered player the rankings come back last although they were requested before
        // the friends, which shows that the friends overtook them. For a new player the rankings
        // aren't last.
        EXPECT_EQ(answered.back() == rankings, player == playerId);
    }
}
