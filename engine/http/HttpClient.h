#pragma once

#include "engine/http/HttpResponse.h"

#include <memory>

namespace engine {

// Client for HTTP requests. It keeps them alive until they're done. Thread-safe. The timeouts are 30 s for connecting
// and 60 s for reading. Only http and https are allowed, also after redirects, and certificates are checked. The query
// part of an address is never logged.
class HttpClient {
public:
    // Sends the requests one after the other.
    void send(const RefPtr<HttpRequest>& request);
    // Sends the request immediately, in parallel with all others. Use it if the game can't continue without the
    // response. The timeout for reading is only 15 s. The request is cancelled after 90 s, even if data still arrives.
    void sendNow(const RefPtr<HttpRequest>& request);

    // For tests: fn answers requests without a network. It runs on the sender's thread, but onDone is still called in a
    // later frame. If fn returns null, the request is sent normally. An empty function removes it.
    void setAnswer(std::function<RefPtr<HttpResponse>(const RefPtr<HttpRequest>&)> fn);
    // For tests. readSeconds is how long a server may send nothing or almost nothing. For the requests of sendNow(),
    // that's hurriedReadSeconds, and they must end within wholeSeconds.
    void setTimeouts(int64_t connectSeconds, int64_t readSeconds, int64_t hurriedReadSeconds, int64_t wholeSeconds);
    // Cancels all open requests with status -1 and joins the threads.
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
