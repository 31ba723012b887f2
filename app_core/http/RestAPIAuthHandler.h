#pragma once

#include "app_core/http/ZvTxHttpRequest.h"

// The door through which calls reach the backend. Adds what every call carries, keeps the login's token, and logs in
// when the backend asks for it. Main thread only.
class RestAPIAuthHandler {
public:
    static RestAPIAuthHandler& getInstance();

    // Exactly one of the two callbacks comes later, on the main thread, unless submissions are blocked. The error
    // callback gets an empty document.
    void submitRequest(const engine::RefPtr<ZvTxHttpRequest>& request, ZvTxHttpRequest::DocumentFn onSuccess,
                       ZvTxHttpRequest::DocumentFn onError);
    // For the calls that come before the player is known.
    void submitRequestWithoutAuth(const engine::RefPtr<ZvTxHttpRequest>& request, ZvTxHttpRequest::DocumentFn onSuccess,
                                  ZvTxHttpRequest::DocumentFn onError);
    void addCommonParams(ZvTxHttpRequest& request) const;

    // Asks for a new token, before everything that waits.
    void submitLoginRequest();
    // Sends the request again behind a login, or ends it with its error callback once that was tried often enough. Who
    // has no id yet can't log in: his registration goes first.
    void onError401(engine::HttpResponse* response);

    // Nothing is sent any more, and no callback comes. Set once the player's account was deleted.
    bool submissionsBlocked = false;

private:
    RestAPIAuthHandler() = default;

    void onLoginAnswer(const rapidjson::Document& document, const engine::HttpResponse& response);
    void forgetOldTries();

    // Answers 401 since the last login that worked, for whom, and when the last one came (TimeUtils::steadySecs).
    int32_t retryCount = 0;
    int64_t triedPlayer = -1;
    int64_t lastTrySecs = 0;
    std::string authToken;
};
