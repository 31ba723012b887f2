#include "app_core/http/GameHttpHelper.h"

#include "app_core/http/URLUtils.h"
#include "engine/core/Core.h"
#include "engine/core/Json.h"
#include "engine/http/HttpClient.h"
#include "engine/store/Store.h"

using Request = engine::RefPtr<ZvTxHttpRequest>;

namespace {

// After this many error responses in a row, a call is paused. After fewer, it is still sent if the player taps again.
constexpr int mostQuickTries = 3;

bool goesBefore(const Request& a, const Request& b) {
    return std::pair(-a->priority, a->sequenceNumber) < std::pair(-b->priority, b->sequenceNumber);
}

// Catches exceptions from callbacks, so that the queue goes on to the next request.
template <typename F>
void guarded(F&& call, const std::string& complaint) {
    try {
        call();
    } catch (...) {
        engine::log("%s", complaint.c_str());
    }
}

void callOnError(const ZvTxHttpRequest& request, engine::HttpResponse* response) {
    guarded(
        [&] {
            // Copy the callback, here and below, because it may replace itself.
            if (const auto callback = request.onError)
                callback(rapidjson::Document(), response);
        },
        "GameHttpHelper : Exception in error block!! error code = " + std::to_string(response->status()));
}

void handleRestAnswer(const ZvTxHttpRequest& request, engine::HttpResponse* response) {
    switch (response->status()) {
    case 200:
        guarded(
            [&] {
                if (const auto callback = request.onSuccess) {
                    rapidjson::Document document;
                    document.Parse(response->body());
                    callback(document, response);
                }
            },
            "GameHttpHelper : Exception in 200 block!!");
        break;
    case 401:
        guarded(
            [&] {
                if (const auto callback = request.on401)
                    callback(response);
            },
            "GameHttpHelper : Exception in 401 block!!");
        break;
    default:
        engine::log("GameHttpHelper : unknown response code block response-code = %ld", response->status());
        callOnError(request, response);
    }
}

} // namespace

// A queue and its thread.
class GameHttpHelper::Lane {
public:
    ~Lane() { stop(); }

    void start() {
        std::lock_guard lock(mutex);
        if (!thread.joinable())
            thread = std::thread([this] { run(); });
    }

    void stop() {
        {
            std::lock_guard lock(mutex);
            stopping = true;
        }
        changed.notify_one();
        if (thread.joinable())
            thread.join();
        stopping = false;
    }

    void push(const Request& request) {
        {
            std::lock_guard lock(mutex);
            waiting.push_back(request);
        }
        changed.notify_one();
    }

    // Lets the queue send the next request, because the response to this one has been handled. Does nothing for a
    // request that bypassed the queue.
    void free(const ZvTxHttpRequest* request) {
        {
            std::lock_guard lock(mutex);
            if (underWay == request)
                underWay = nullptr;
        }
        changed.notify_one();
    }

    bool isIdle() const {
        std::lock_guard lock(mutex);
        return waiting.empty() && !underWay;
    }

    bool hasHandedOver() const {
        std::lock_guard lock(mutex);
        return underWay ? isSent : waiting.empty();
    }

    template <typename F>
    void forEachWaiting(F&& change) {
        std::lock_guard lock(mutex);
        for (const Request& request : waiting)
            change(*request);
    }

private:
    void run() {
        std::unique_lock lock(mutex);
        while (true) {
            changed.wait(lock, [this] { return stopping || (!underWay && !waiting.empty()); });
            if (stopping)
                return;
            const auto next = std::ranges::min_element(waiting, goesBefore);
            Request request = std::move(*next);
            waiting.erase(next);
            underWay = request;
            isSent = false;
            lock.unlock();
            // A power cut must not take from the device what the server knows. But if the device is full, the server
            // still learns of everything, so that players keep what they win.
            engine::store().sync();
            if (shouldProcessImmediate(request))
                engine::http().sendNow(request);
            else
                engine::http().send(request);
            // If the response has been handled already, this is the last reference to the request. Release it on the
            // main thread, where the callbacks and everything they hold must be destroyed.
            engine::onMainThread([held = std::exchange(request, nullptr)] {});
            lock.lock();
            isSent = true;
        }
    }

    mutable std::mutex mutex;
    std::condition_variable changed;
    std::vector<Request> waiting;
    // The request that is being sent. The engine's client keeps it alive.
    const ZvTxHttpRequest* underWay = nullptr;
    bool isSent = false;
    bool stopping = false;
    std::thread thread;
};

Signal<void()> GameHttpHelper::onOutageOver;

GameHttpHelper& GameHttpHelper::inst() {
    static GameHttpHelper instance;
    return instance;
}

GameHttpHelper::GameHttpHelper() : rest(std::make_unique<Lane>()), downloads(std::make_unique<Lane>()) {
    // Creates the engine's client first, so that it is destroyed after the threads have ended.
    engine::http();
}

GameHttpHelper::~GameHttpHelper() = default;

GameHttpHelper::Lane& GameHttpHelper::laneOf(const ZvTxHttpRequest& request) const {
    return request.priority == ZvTxHttpRequest::downloadPriority ? *downloads : *rest;
}

void GameHttpHelper::prepare(ZvTxHttpRequest& request, const std::string& address) {
    request.setUrl(URLUtils::addParamsToURL(address, request.urlParams));
    if (std::vector<std::string> lines = request.header.toLines(); !lines.empty())
        request.setHeaders(std::move(lines));
    request.setOnDone([this](engine::HttpClient* client, engine::HttpResponse* response) {
        onHttpRequestCompleted(client, response);
    });
}

void GameHttpHelper::submitRequest(const Request& request, bool keepSequenceNumber) {
    prepare(*request, request->baseUrl.empty() ? request->url() : request->baseUrl);
    if (!keepSequenceNumber)
        request->sequenceNumber = sequenceCounter++;
    addRequestToQueue(request);
}

void GameHttpHelper::submitRequestOnTopPriority(const Request& request) {
    prepare(*request, request->url());
    request->priority = ZvTxHttpRequest::topPriority;
    addRequestToQueue(request);
}

void GameHttpHelper::updateHeaderInQueuedRequests(const HTTPHeader& header, EHttpRequestType type) {
    for (Lane* lane : {rest.get(), downloads.get()}) {
        lane->forEachWaiting([&](ZvTxHttpRequest& request) {
            if (request.requestType != type)
                return;
            HTTPHeader merged = request.header;
            merged.merge(header);
            request.setHeaders(merged.toLines());
        });
    }
}

void GameHttpHelper::failLater(const Request& request, int64_t status) {
    engine::onMainThread([request, status] {
        const auto response = engine::make<engine::HttpResponse>(request, status);
        callOnError(*request, response);
    });
}

bool GameHttpHelper::isIdle() const {
    return rest->isIdle();
}

bool GameHttpHelper::hasHandedOver() const {
    return rest->hasHandedOver() && downloads->hasHandedOver();
}

void GameHttpHelper::stop() {
    rest->stop();
    downloads->stop();
}

void GameHttpHelper::lazyInitThreadSemphore() {
    rest->start();
    downloads->start();
}

void GameHttpHelper::addRequestToQueue(const Request& request) {
    if (!request)
        return;
    if (const auto refused = refusals.find(request->url());
        refused != refusals.end() && !refused->second.pause.isOver())
        return failLater(request, refused->second.lastStatus);
    lazyInitThreadSemphore();
    laneOf(*request).push(request);
}

void GameHttpHelper::processRequest(const Request& request, bool immediate) {
    lazyInitThreadSemphore();
    if (immediate)
        engine::http().sendNow(request);
    else
        engine::http().send(request);
}

bool GameHttpHelper::shouldProcessImmediate(const ZvTxHttpRequest* request) {
    return request && request->priority != ZvTxHttpRequest::downloadPriority;
}

bool GameHttpHelper::noteAnswer(const ZvTxHttpRequest& request, int64_t status) {
    if (status == 200 && refusals.contains(request.url())) {
        endPauses();
        return true;
    }
    if (status > 0 && status != 200 && status != 401) {
        Refusals& refused = refusals[request.url()];
        refused.lastStatus = status;
        if (++refused.count >= mostQuickTries)
            refused.pause.beginLonger();
    }
    return false;
}

void GameHttpHelper::onHttpRequestCompleted(engine::HttpClient* client, engine::HttpResponse* response) {
    if (!response)
        return;
    const Request request = static_cast<ZvTxHttpRequest*>(response->request());
    // Find the queue before the callbacks run, because they may change the priority.
    Lane& lane = laneOf(*request);
    bool isOutageOver = false;
    if (request->requestType == EHttpRequestType::REST) {
        isOutageOver = noteAnswer(*request, response->status());
        handleRestAnswer(*request, response);
    } else {
        guarded(
            [&] {
                if (const auto callback = request->onRawResponse)
                    callback(client, response);
            },
            "GameHttpHelper : Exception in raw block!!");
    }
    lane.free(request);
    if (isOutageOver)
        onOutageOver();
}
