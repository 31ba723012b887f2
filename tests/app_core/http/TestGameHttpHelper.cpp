/*
 * Sends requests through GameHttpHelper to a local backend and checks their order, their pauses
 * and how errors are handled. The tests compare two records: the backend's calls show what reached
 * the server, and `done` shows which callbacks ran. Holding an answer back keeps a request
 * unfinished while others are submitted, and settle() lets the submitted ones proceed before the
 * results are checked.
 */
#include "app_core/text/Utils.h"
#include "tests/app_core/http/BackendTest.h"

using engine::HttpClient;
using engine::HttpResponse;

namespace {

class HttpQueue : public BackendTest {
protected:
    // The callback keeps its own copy of the path, since the request is answered after this method
    // has returned.
    engine::RefPtr<ZvTxHttpRequest> makeCall(const std::string& path, EHttpRequestType type = EHttpRequestType::REST) {
        auto request = engine::make<ZvTxHttpRequest>(type);
        request->setMethod(ZvTxHttpRequest::GET);
        request->baseUrl = backend.address() + path;
        request->onSuccess = [this, path](const rapidjson::Document&, HttpResponse*) { done.push_back(path); };
        return request;
    }

    std::vector<std::string> done;
};

} // namespace

TEST_F(HttpQueue, ContinuesAfterACallbackThrows) {
    const char* path = "/appconfig/getall";
    const auto throwing = [this, path](EHttpRequestType type) {
        const auto request = makeCall(path, type);
        request->onSuccess =
            request->onError = [](const rapidjson::Document& document, HttpResponse*) { document["missing"].GetInt(); };
        // An int isn't a std::exception, so a handler for that type alone would miss it.
        request->on401 = [](HttpResponse*) { throw 1; };
        request->onRawResponse = [](HttpClient*, HttpResponse*) { throw std::runtime_error("raw"); };
        return request;
    };
    // Each status leads to another callback: 200 to onSuccess, 401 to on401 and 500 to onError.
    for (const int status : {200, 401, 500}) {
        backend.answerNext(path, status);
        GameHttpHelper::inst().submitRequest(throwing(EHttpRequestType::REST), false);
    }
    GameHttpHelper::inst().submitRequest(throwing(EHttpRequestType::RAW), false);
    // This is the only request whose callback doesn't throw. It succeeds only if the queue has
    // survived the four before it.
    GameHttpHelper::inst().submitRequest(makeCall(path), false);
    settle();
    EXPECT_EQ(done.size(), 1U);
    EXPECT_EQ(backend.calls().size(), 5U);
    for (const char* block : {"200 block", "401 block", "error block!! error code = 500", "raw block"})
        EXPECT_TRUE(engine::testing::logged(std::string("GameHttpHelper : Exception in ") + block)) << block;
}

TEST_F(HttpQueue, SendsByPriorityThenByAge) {
    const std::string first = "/appconfig/getall";
    backend.hold(first);
    GameHttpHelper::inst().submitRequest(makeCall(first), false);
    // The first request must have reached the backend before the others are submitted, or they
    // could be sent ahead of it.
    ASSERT_TRUE(engine::testing::stepUntil([this] { return !backend.calls().empty(); }));

    const auto resent = makeCall("/resent");
    // The lowest number makes this the oldest request, so it goes before /a and /b although it's
    // submitted after them.
    resent->sequenceNumber = 0;
    resent->addParam("a", "x y");
    const auto urgent = makeCall("/urgent");
    urgent->setUrl(backend.address() + "/urgent");
    GameHttpHelper::inst().submitRequest(makeCall("/a"), false);
    GameHttpHelper::inst().submitRequest(makeCall("/b"), false);
    GameHttpHelper::inst().submitRequest(resent, true);
    GameHttpHelper::inst().submitRequestOnTopPriority(urgent);
    HTTPHeader header;
    header.addHeaderField("x-auth-token", "late");
    // The first request has already been sent, so it keeps its empty token. That's why the
    // expected text has a space before its first comma.
    GameHttpHelper::inst().updateHeaderInQueuedRequests(header, EHttpRequestType::REST);
    EXPECT_FALSE(GameHttpHelper::inst().isIdle());
    backend.letGo(first);
    settle();

    std::vector<std::string> seen;
    for (const auto& call : backend.calls())
        seen.push_back(call.address + " " + call.token);
    EXPECT_EQ(Utils::join(seen, ", "), "/appconfig/getall , /urgent late, /resent?a=x%20y late, /a late, /b late");

    // If a request is sent again, its parameters aren't added twice.
    GameHttpHelper::inst().submitRequest(resent, true);
    EXPECT_EQ(resent->url(), backend.address() + "/resent?a=x%20y");
    settle();
}

// When the player leaves the app, there may be several reports to send (wallet, quests and more), but no more frames.
TEST_F(HttpQueue, SendsAllRequestsInTheBackground) {
    // From here on no frames run, so the queue can't rely on them to send the next request.
    engine::stopLoop();
    const std::vector<std::string> paths{"/userCurrency/COIN", "/userCurrency/GEMS", "/userCurrency/XP"};
    for (const std::string& path : paths) {
        backend.answerNext(path, 200);
        GameHttpHelper::inst().submitRequest(makeCall(path), false);
    }
    settle();
    EXPECT_EQ(done, paths);
}

// The lobby repeats some calls every ten seconds until they succeed.
TEST_F(HttpQueue, SendsFewerCallsWhileTheServerReturnsErrors) {
    const std::string path = "/appconfig/getall";
    const std::string other = "/appconfig/getplayagesignalpolicy";
    int errors = 0;
    // Makes calls, one every ten seconds. Returns how many of them reached the server.
    const auto ask = [&](int times, const std::string& address) {
        const size_t before = backend.calls().size();
        for (int i = 0; i < times; ++i) {
            const auto call = makeCall(address);
            call->onError = [&errors](const rapidjson::Document&, HttpResponse*) { ++errors; };
            GameHttpHelper::inst().submitRequest(call, false);
            settle();
            // The clock moves after the last call too, so the next series starts ten seconds
            // later.
            engine::testing::moveClocks(10);
        }
        return backend.calls().size() - before;
    };
    // Only calls that reach the server use up these answers. Paused ones leave them for later.
    const auto refuse = [&](int times, const std::string& address) {
        for (int i = 0; i < times; ++i)
            backend.answerNext(address, 503);
    };
    // If there is no response at all, or a successful one in between, the calls aren't paused.
    for (int i = 0; i < 6; ++i)
        backend.breakNext(path);
    for (const int status : {503, 503, 200, 503, 503, 200})
        backend.answerNext(path, status);
    // There are never more than two 503 answers in a row here, so no pause starts. The six broken
    // calls and four refusals make the 10 errors counted below.
    EXPECT_EQ(ask(12, path), 12U);
    EXPECT_EQ(done.size(), 2U);

    // The longest pause is two minutes.
    refuse(9, path);
    // Nine refusals and one success reach the server. The last call is made after 530 seconds,
    // which fits waits of 10, 10, 10, 20, 40, 80 and three times 120.
    EXPECT_EQ(ask(54, path), 10U);
    EXPECT_EQ(done.size(), 3U) << "only the last call must succeed";
    // Of these 53 errors, 9 come from the server and 44 from calls that were held back by a pause.
    EXPECT_EQ(errors, 10 + 53) << "each caller must be notified of its error";
    EXPECT_EQ(ask(6, path), 6U);

    refuse(5, path);
    EXPECT_EQ(ask(6, path), 5U);
    GameHttpHelper::inst().endPauses();
    // The sixth call above was held back. This one gets through because the pauses were ended, not
    // because enough time has passed.
    EXPECT_EQ(ask(1, path), 1U);

    // If the server refuses only one address, calls to that address stay paused. If it has refused all, the first
    // success ends all pauses.
    refuse(6, other);
    EXPECT_EQ(ask(10, other), 6U);
    EXPECT_EQ(ask(1, path), 1U);
    // The success of `path` doesn't end this pause, as `path` itself hadn't been refused since the
    // pauses were ended.
    EXPECT_EQ(ask(1, other), 0U);
    refuse(1, path);
    // The first call is refused, so now both addresses are failing. The second succeeds and
    // thereby frees `other` as well.
    EXPECT_EQ(ask(2, path), 2U);
    EXPECT_EQ(ask(1, other), 1U);
}

TEST_F(HttpQueue, SlowDownloadsDoNotDelayCalls) {
    backend.hold("/content/large");
    const auto download = makeCall("/content/large", EHttpRequestType::RAW);
    download->priority = ZvTxHttpRequest::downloadPriority;
    download->onRawResponse = [this](HttpClient*, HttpResponse* response) {
        done.push_back("download " + std::to_string(response->status()));
    };
    GameHttpHelper::inst().submitRequest(download, false);
    // The download must be in progress before the call is submitted, or the call might simply go
    // first.
    ASSERT_TRUE(engine::testing::stepUntil([this] { return !backend.calls().empty(); }));
    GameHttpHelper::inst().submitRequest(makeCall("/appconfig/getall"), false);
    settle();
    EXPECT_EQ(done, std::vector<std::string>{"/appconfig/getall"});
    backend.letGo("/content/large");
    EXPECT_TRUE(engine::testing::stepUntil([this] { return done.size() == 2; }));
    // The raw callback also receives responses with an error status.
    EXPECT_EQ(done.back(), "download 404");
}
