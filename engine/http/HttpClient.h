#pragma once

#include "engine/http/HttpResponse.h"

#include <memory>

namespace engine {

// Sends requests, from any thread, and holds them meanwhile. 30 s to connect, 60 s to read. Only http and https, also
// after redirects; certificate and host name are checked; the query of an address is never logged.
class HttpClient {
public:
    // One worker, in order.
    void send(const RefPtr<HttpRequest>& request);
    // A worker of its own, for calls that others wait for: broken off after 90 s, whatever arrives.
    void sendNow(const RefPtr<HttpRequest>& request);

    // For tests: answers without a network, on the sender's thread; onDone still comes in a later frame. Null from the
    // function lets the request go out. An empty function ends it.
    void setAnswer(std::function<RefPtr<HttpResponse>(const RefPtr<HttpRequest>&)> fn);
    // For tests: a server that is silent, or all but silent, for so long counts as gone, and how long sendNow waits.
    void setTimeouts(int64_t connectSeconds, int64_t readSeconds, int64_t wholeSeconds);
    // Ends and joins the workers; what is open is broken off and answered with status -1.
    void stop();

private:
    friend HttpClient& http();
    HttpClient();
    ~HttpClient();

    struct Workers;
    std::unique_ptr<Workers> workers;
};

HttpClient& http();

} // namespace engine
