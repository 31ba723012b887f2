#pragma once

#include "app_core/events/Signal.h"
#include "app_core/http/GrowingPause.h"
#include "app_core/http/ZvTxHttpRequest.h"

#include <map>
#include <memory>
#include <string>

// Queues for all HTTP requests: one for the backend and one for downloads, so that neither blocks the other. Each queue
// has its own thread and sends one request at a time, after the response to the previous one has been handled. The
// highest priority is sent first, then the lowest sequence number. Main thread only.
//
// To spare a server in trouble, a call that keeps getting error responses is paused: during the pause it fails without
// being sent. Pauses get longer each time. As soon as one call that was refused succeeds, all pauses end. A lost
// connection doesn't count as an error response, so calls work again as soon as the connection is back.
class GameHttpHelper {
public:
    static GameHttpHelper& inst();

    // Emitted when a call succeeds after it had got error responses. Listeners can now repeat their own failed calls.
    static Signal<void()> onOutageOver;

    // Set keepSequenceNumber for a request that is sent again after a login, so that it keeps its place in the queue.
    void submitRequest(const engine::RefPtr<ZvTxHttpRequest>& request, bool keepSequenceNumber);
    void submitRequestOnTopPriority(const engine::RefPtr<ZvTxHttpRequest>& request);
    // Adds the fields to all queued requests of this type.
    void updateHeaderInQueuedRequests(const HTTPHeader& header, EHttpRequestType type);

    // Fails a request without sending it, for example because the player can't be logged in. Its error callback runs
    // later, with an empty document and this HTTP status.
    void failLater(const engine::RefPtr<ZvTxHttpRequest>& request, int64_t status);

    // Called after an outage, and when the player returns to the app, so that all calls can be sent again.
    void endPauses() { refusals.clear(); }

    // Returns true if no request to the backend is queued or being handled.
    bool isIdle() const;
    // For tests: returns true if every request that can be sent now has been passed to the engine's client.
    bool hasHandedOver() const;
    // Ends the threads. Queued requests are kept and sent after the next submission.
    void stop();

    void lazyInitThreadSemphore();
    // Queues a request as it is, without setting its address, headers and callback.
    void addRequestToQueue(const engine::RefPtr<ZvTxHttpRequest>& request);
    // Sends a request directly, bypassing the queues of this class. If `immediate` is true, it also bypasses the queue
    // of the engine's client.
    void processRequest(const engine::RefPtr<ZvTxHttpRequest>& request, bool immediate);
    static bool shouldProcessImmediate(const ZvTxHttpRequest* request);
    void onHttpRequestCompleted(engine::HttpClient* client, engine::HttpResponse* response);

private:
    class Lane;

    GameHttpHelper();
    ~GameHttpHelper();

    void prepare(ZvTxHttpRequest& request, const std::string& address);
    Lane& laneOf(const ZvTxHttpRequest& request) const;
    // Starts or ends pauses, depending on the response's status. Returns true if this is the call's first success after
    // error responses.
    bool noteAnswer(const ZvTxHttpRequest& request, int64_t status);

    std::unique_ptr<Lane> rest;
    std::unique_ptr<Lane> downloads;
    int64_t sequenceCounter = 0;
    // How many error responses a call has got in a row, and its current pause. Stored by the request's address.
    struct Refusals {
        int count = 0;
        int64_t lastStatus = 0;
        GrowingPause pause;
    };
    std::map<std::string, Refusals> refusals;
};
