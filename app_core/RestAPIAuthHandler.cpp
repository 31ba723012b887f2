/*
 * Accepts requests and reports each one as failed, later and on the main thread. Both submit
 * methods share one path, so the block flag and the way errors are reported are the same for them.
 */
#include "app_core/RestAPIAuthHandler.h"

#include "engine/core/Core.h"
#include "engine/core/Json.h"

RestAPIAuthHandler& RestAPIAuthHandler::getInstance() {
    // Allocated and never deleted, so the reference stays valid even while other static objects
    // are being destroyed at exit.
    static auto& instance = *new RestAPIAuthHandler;
    return instance;
}

// Nothing is sent yet: every call ends as without a network.
void RestAPIAuthHandler::submitRequest(const engine::RefPtr<ZvTxHttpRequest>& request, ZvTxHttpRequest::DocumentFn,
                                       ZvTxHttpRequest::DocumentFn onError) {
    // While submissions are blocked, neither callback runs, so a caller must not wait for one.
    if (submissionsBlocked)
        return;
    // The lambda holds the request by reference count, which keeps it alive until the queued call
    // has run.
    engine::onMainThread([request, onError = std::move(onError)] {
        if (onError)
            onError(rapidjson::Document(), engine::make<engine::HttpResponse>(request).get());
    });
}

void RestAPIAuthHandler::submitRequestWithoutAuth(const engine::RefPtr<ZvTxHttpRequest>& request,
                                                  ZvTxHttpRequest::DocumentFn onSuccess,
                                                  ZvTxHttpRequest::DocumentFn onError) {
    submitRequest(request, std::move(onSuccess), std::move(onError));
}

void RestAPIAuthHandler::addCommonParams(ZvTxHttpRequest&) const {}
void RestAPIAuthHandler::submitLoginRequest() {}
void RestAPIAuthHandler::onError401(engine::HttpResponse*) {}
