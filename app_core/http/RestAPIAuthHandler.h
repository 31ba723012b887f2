#pragma once

#include "app_core/http/ZvTxHttpRequest.h"

// Sends all calls to the backend. Adds the parameters that every call needs, stores the login's token, and logs in when
// the backend requires it. Main thread only.
class RestAPIAuthHandler {
public:
    static RestAPIAuthHandler& getInstance();

    // Exactly one of the two callbacks runs later on the main thread, unless submissions are blocked. The error
    // callback gets an empty document.
    void submitRequest(const engine::RefPtr<ZvTxHttpRequest>& request, ZvTxHttpRequest::DocumentFn onSuccess,
                       ZvTxHttpRequest::DocumentFn onError);
    // For calls that are made before the player is registered.
    void submitRequestWithoutAuth(const engine::RefPtr<ZvTxHttpRequest>& request, ZvTxHttpRequest::DocumentFn onSuccess,
                                  ZvTxHttpRequest::DocumentFn onError);
    void addCommonParams(ZvTxHttpRequest& request) const;

    // Requests a new token, ahead of all queued calls.
    void submitLoginRequest();
    // Logs in and sends the request again, or runs its error callback after too many attempts. A player without an id
    // can't log in, so they are registered instead.
    void onError401(engine::HttpResponse* response);

    // If true, nothing is sent and no callback runs. Set after the player's account was deleted.
    bool submissionsBlocked = false;

private:
    RestAPIAuthHandler() = default;

    void onLoginAnswer(const rapidjson::Document& document, const engine::HttpResponse& response);
    void forgetOldTries();

    // The number of 401 responses since the last successful login.
    int32_t retryCount = 0;
    // The player who got the 401 responses.
    int64_t triedPlayer = -1;
    // The time of the last 401 response, by TimeUtils::steadySecs().
    int64_t lastTrySecs = 0;
    std::string authToken;
};
