/*
 * Runs the shared HTTP client against small servers on this machine and compares what comes back.
 * Requests built by the fixture put their responses into one list, and waitFor() fills it by
 * running main-thread tasks on the test's own thread, so a test sends first, then waits, then
 * reads. fetch() does this for a single request; tests about order or headers send several and
 * wait for the list to reach a size.
 */
#include "engine/http/HttpClient.h"
#include "engine/core/Core.h"
#include "tests/engine/SmallServer.h"

#include <gtest/gtest.h>

using engine::HttpClient;
using engine::HttpRequest;
using engine::HttpResponse;
using engine::RefPtr;

namespace {

// The callbacks capture the fixture, so a test must wait for its responses before it ends.
class Http : public testing::Test {
protected:
    RefPtr<HttpRequest> makeRequest(const std::string& url, int method = HttpRequest::GET) {
        auto request = engine::make<HttpRequest>();
        request->setMethod(method);
        request->setUrl(url);
        request->setOnDone([this](HttpClient* client, HttpResponse* response) {
            EXPECT_TRUE(engine::isMainThread());
            EXPECT_EQ(client, &engine::http());
            // Takes a counted reference, so the test can still read the response after this
            // callback has returned.
            answers.emplace_back(response);
        });
        return request;
    }

    // Sends a request and returns the response. The test fails unless there is exactly one.
    RefPtr<HttpResponse> fetch(const std::string& url, int method = HttpRequest::GET) {
        answers.clear();
        engine::http().sendNow(makeRequest(url, method));
        // Even a request that fails at once, such as one with an empty URL, must not call back
        // from within sendNow().
        EXPECT_TRUE(answers.empty());
        EXPECT_TRUE(waitFor([this] { return !answers.empty(); }));
        return answers.size() == 1 ? answers.front() : nullptr;
    }

    SmallServer server;
    std::vector<RefPtr<HttpResponse>> answers;
};

} // namespace

TEST_F(Http, EachRequestGetsOneResponse) {
    // Listens on another port, so following /moved means connecting to a second server. Its body
    // "moved" must replace "look there".
    SmallServer elsewhere;
    elsewhere.serve("/there", "moved");
    server.serve("/plain", "hello");
    server.serveRaw("/refused", "HTTP/1.1 401 No\r\nContent-Length: 4\r\n\r\nwho?");
    server.serveRaw("/moved", "HTTP/1.1 302 Found\r\nLocation: " + elsewhere.address("/there") + "\r\n\r\nlook there");
    server.serveRaw("/round", "HTTP/1.1 302 Found\r\nLocation: /round\r\n\r\n");
    server.serveRaw("/file", "HTTP/1.1 302 Found\r\nLocation: file:///etc/passwd\r\n\r\n");
    // Promises 100 bytes but closes after 9. The incomplete body must be dropped, not handed over
    // with status 200.
    server.serveRaw("/cut", "HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nonly this");
    server.serveRaw("/nonsense", "what?\r\n\r\n");
    server.serveRaw("/silent", SmallServer::silence);
    // Data keeps arriving here, so a limit on silence alone would never end this request.
    server.serveRaw("/dripping", SmallServer::drip);
    engine::http().setTimeouts(1, 60, 1, 2);

    const struct {
        std::string url;
        int64_t status;
        std::string body;
    } cases[] = {
        {server.address("/plain"), 200, "hello"},
        {server.address("/refused"), 401, "who?"},
        {server.address("/missing"), 404, ""},
        {server.address("/moved"), 200, "moved"},
        {server.address("/round"), -1, ""},
        {server.address("/file"), -1, ""},
        {server.address("/cut"), -1, ""},
        {server.address("/nonsense"), -1, ""},
        {server.address("/silent"), -1, ""},
        {server.address("/dripping"), -1, ""},
        {"http://127.0.0.1:1/", -1, ""},
        {"file:///etc/passwd", -1, ""},
        {"", -1, ""},
    };
    for (const auto& [url, status, body] : cases) {
        const RefPtr<HttpResponse> response = fetch(url);
        ASSERT_TRUE(response) << url;
        EXPECT_EQ(response->status(), status) << url;
        EXPECT_EQ(response->body(), body) << url;
        // The error text is empty just when a server gave a complete answer. 401 and 404 are
        // therefore no errors here, while each -1 must come with an explanation.
        EXPECT_EQ(response->error().empty(), status > 0) << url;
    }
}

TEST_F(Http, SendsHeadersButNoSecretsToOtherHosts) {
    // Differs from the first server in its port alone, which must be enough to make it another
    // host.
    SmallServer stranger;
    // 307 keeps the method, so the stranger must receive a POST again.
    server.serveRaw("/leave", "HTTP/1.1 307 Go\r\nLocation: " + stranger.address("/x") + "\r\n\r\n");
    for (const auto& [method, path] : {std::pair{HttpRequest::POST, "/post?a=b c\r\nx: y"},
                                       std::pair{HttpRequest::PUT, "/put"}, std::pair{HttpRequest::POST, "/leave"}}) {
        auto request = makeRequest(server.address(path), method);
        // The second header has a line break in its value. If it were sent as it is, the server
        // would read "smuggled" as a header of its own.
        request->setHeaders({"x-auth-token: secret", "broken: line\r\nsmuggled: yes"});
        engine::http().sendNow(request);
    }
    // The responses may arrive in any order. Nothing is served for /post and /put, but a 404 is
    // enough, because the server records each request before it looks up the path.
    ASSERT_TRUE(waitFor([this] { return answers.size() == 3; }));
    EXPECT_EQ(server.countOf("POST /post?a=b%20c%0D%0Ax:%20y HTTP/1.1\r\n"), 1U);
    EXPECT_EQ(server.countOf("PUT /put "), 1U);
    for (const std::string& head : server.requests()) {
        EXPECT_NE(head.find("x-auth-token: secret\r\n"), std::string::npos);
        EXPECT_EQ(head.find("smuggled"), std::string::npos);
    }
    ASSERT_EQ(stranger.countOf("POST /x "), 1U);
    EXPECT_EQ(stranger.requests().front().find("secret"), std::string::npos);
}

TEST_F(Http, OnlyOrderedRequestsWaitForEachOther) {
    server.serveRaw("/slow", SmallServer::silence);
    server.serve("/next", "2");
    server.serve("/now", "1");
    engine::http().send(makeRequest(server.address("/slow")));
    engine::http().send(makeRequest(server.address("/next")));
    engine::http().sendNow(makeRequest(server.address("/now")));
    ASSERT_TRUE(waitFor([this] { return !answers.empty(); }));
    EXPECT_EQ(answers[0]->body(), "1");
    // /next was sent before /now but must not even have reached the server, as /slow is still open
    // ahead of it.
    EXPECT_EQ(server.countOf("GET /next"), 0U);

    // The game's calls to its server wait for each other, so a lost response must not stop them for long.
    engine::http().setTimeouts(1, 60, 1, 60);
    EXPECT_EQ(fetch(server.address("/slow"))->status(), -1);
    answers.resize(1);

    // If the client is stopped, open requests get a response with the status -1. Afterwards it can be used again.
    engine::http().stop();
    ASSERT_TRUE(waitFor([this] { return answers.size() == 3; }));
    // Entry 0 is the response fetched above. The other two belong to /slow and to /next, which was
    // still waiting behind it.
    EXPECT_EQ(answers[1]->status(), -1);
    EXPECT_EQ(answers[2]->status(), -1);
    EXPECT_EQ(fetch(server.address("/next"))->body(), "2");
}

TEST_F(Http, SimulatedResponsesNeedNoNetwork) {
    // Returning null leaves the request without an invented response. "unknown" is no usable URL,
    // so it then fails with -1.
    engine::http().setAnswer([](const RefPtr<HttpRequest>& request) {
        return request->url() == "known" ? engine::make<HttpResponse>(request, 200, "invented") : nullptr;
    });
    EXPECT_EQ(fetch("known")->body(), "invented");
    EXPECT_EQ(fetch("unknown")->status(), -1);
}
