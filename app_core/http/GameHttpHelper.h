#pragma once

#include "app_core/http/GrowingPause.h"
#include "app_core/http/ZvTxHttpRequest.h"

#include <map>
#include <memory>
#include <string>

// The queues in which all calls wait: one for the backend and one for downloads, so that neither holds up the other.
// Each has a thread and at most one request under way; the next goes out once the answer to that was handled. The
// highest priority first, then the lowest sequence number. Main thread only.
//
// A server in trouble is left alone: a call that it refuses again and again fails without being sent, for pauses that
// grow. To be out of reach is no refusal, so whoever has his connection back is heard at once.
class GameHttpHelper {
public:
    static GameHttpHelper& inst();

    // A request that comes again after a login keeps its number, and with it its place.
    void submitRequest(const engine::RefPtr<ZvTxHttpRequest>& request, bool keepSequenceNumber);
    void submitRequestOnTopPriority(const engine::RefPtr<ZvTxHttpRequest>& request);
    // Gives what still waits the new fields.
    void updateHeaderInQueuedRequests(const HTTPHeader& header, EHttpRequestType type);

    // Ends a request without asking anybody: its error callback comes later, with an empty document.
    void failLater(const engine::RefPtr<ZvTxHttpRequest>& request, int64_t status);

    // The player comes back to the app: each call may be tried again at once.
    void endPauses() { refusals.clear(); }

    // Nothing for the backend waits or is under way.
    bool isIdle() const;
    // For tests: whatever can go out now is with the engine's client.
    bool hasHandedOver() const;
    // Ends the threads. What waits stays and goes out after the next submission.
    void stop();

    void lazyInitThreadSemphore();
    // As it is, without preparing the request.
    void addRequestToQueue(const engine::RefPtr<ZvTxHttpRequest>& request);
    // Past the queues.
    void processRequest(const engine::RefPtr<ZvTxHttpRequest>& request, bool immediate);
    static bool shouldProcessImmediate(const ZvTxHttpRequest* request);
    void onHttpRequestCompleted(engine::HttpClient* client, engine::HttpResponse* response);

private:
    class Lane;

    GameHttpHelper();
    ~GameHttpHelper();

    void prepare(ZvTxHttpRequest& request, const std::string& address);
    Lane& laneOf(const ZvTxHttpRequest& request) const;
    void noteAnswer(const ZvTxHttpRequest& request, int64_t status);

    std::unique_ptr<Lane> rest;
    std::unique_ptr<Lane> downloads;
    int64_t sequenceCounter = 0;
    // In a row, by the call's address.
    struct Refusals {
        int count = 0;
        int64_t lastStatus = 0;
        GrowingPause pause;
    };
    std::map<std::string, Refusals> refusals;
};
