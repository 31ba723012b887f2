#include "engine/http/HttpClient.h"

#include "engine/core/Core.h"
#include "engine/http/Transfers.h"

namespace engine {

namespace {

// The limit for the size of a response, in bytes, since responses are kept in memory.
constexpr size_t largestBody = 64 << 20;

void deliver(RefPtr<HttpResponse> response) {
    onMainThread([response = std::move(response)] {
        // Copy the callback, since it may replace itself.
        const HttpRequest::DoneFn done = response->request()->onDone();
        if (done)
            done(&http(), response);
    });
}

} // namespace

struct HttpClient::Workers {
    std::mutex mutex;
    std::function<RefPtr<HttpResponse>(const RefPtr<HttpRequest>&)> answer;
    // The queue of send(). Its first request is being sent.
    std::deque<Transfer> ordered;

    RefPtr<HttpResponse> answerOf(const RefPtr<HttpRequest>& request) {
        std::unique_lock lock(mutex);
        const auto fn = answer;
        lock.unlock();
        return fn ? fn(request) : nullptr;
    }

    void startNextOrdered() {
        std::lock_guard lock(mutex);
        ordered.pop_front();
        if (!ordered.empty())
            transfers().start(ordered.front());
    }
};

namespace {

// The network thread's reference to a request. It's released before the response is posted, so that the request and its
// callbacks are destroyed on the main thread.
struct Waiting {
    RefPtr<HttpRequest> request;
    std::string body;
};

Transfer toTransfer(const RefPtr<HttpRequest>& request, std::function<void()> afterwards) {
    Transfer transfer;
    transfer.method = request->method();
    transfer.url = request->url();
    transfer.headers = request->headers();
    auto waiting = std::make_shared<Waiting>(Waiting{request, ""});
    transfer.onBody = [waiting](std::string_view part) {
        waiting->body += part;
        return waiting->body.size() <= largestBody;
    };
    transfer.onEnd = [waiting, afterwards = std::move(afterwards)](const Transfer::End& end) {
        std::string body = end.status < 0 ? "" : std::move(waiting->body);
        auto response = make<HttpResponse>(waiting->request, end.status, std::move(body), end.headers, end.error);
        waiting->request.reset();
        deliver(std::move(response));
        if (afterwards)
            afterwards();
    };
    return transfer;
}

} // namespace

HttpClient::HttpClient() : workers(std::make_unique<Workers>()) {
    // Create the transfers first, so that they outlive the client.
    transfers();
}

HttpClient::~HttpClient() {
    stop();
}

void HttpClient::send(const RefPtr<HttpRequest>& request) {
    if (!request)
        return;
    if (RefPtr<HttpResponse> response = workers->answerOf(request))
        return deliver(std::move(response));
    std::lock_guard lock(workers->mutex);
    workers->ordered.push_back(toTransfer(request, [this] { workers->startNextOrdered(); }));
    if (workers->ordered.size() == 1)
        transfers().start(workers->ordered.front());
}

void HttpClient::sendNow(const RefPtr<HttpRequest>& request) {
    if (!request)
        return;
    if (RefPtr<HttpResponse> response = workers->answerOf(request))
        return deliver(std::move(response));
    Transfer transfer = toTransfer(request, nullptr);
    transfer.hurries = true;
    transfers().start(std::move(transfer));
}

void HttpClient::setAnswer(std::function<RefPtr<HttpResponse>(const RefPtr<HttpRequest>&)> fn) {
    std::lock_guard lock(workers->mutex);
    workers->answer = std::move(fn);
}

void HttpClient::setTimeouts(int64_t connectSeconds, int64_t readSeconds, int64_t hurriedReadSeconds,
                             int64_t wholeSeconds) {
    transfers().setTimeouts(connectSeconds, readSeconds, hurriedReadSeconds, wholeSeconds);
}

void HttpClient::stop() {
    transfers().stop();
}

HttpClient& http() {
    static HttpClient client;
    return client;
}

} // namespace engine
