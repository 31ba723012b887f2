/*
 * Prepares calls to the backend, passes them to GameHttpHelper's queue and reacts to 401
 * responses. A refused call goes back into the queue together with a login of top priority. When
 * the login succeeds, its token is stored for later calls and written into the REST requests that
 * are still queued, so the refused call is repeated with it. Two counters keep this from going on
 * forever: retryCount covers the 401 responses of all calls, and resubmissions those of one
 * request.
 */
#include "app_core/http/RestAPIAuthHandler.h"

#include "app_core/account/UserDetailManager.h"
#include "app_core/events/TimeUtils.h"
#include "app_core/http/GameHttpHelper.h"
#include "app_core/http/URLUtils.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/PlatformUtilities.h"
#include "app_core/text/Utils.h"
#include "engine/core/Core.h"
#include "engine/core/Json.h"

namespace {

constexpr const char* tokenField = "x-auth-token";
constexpr int64_t unauthorized = 401;
// If no 401 response arrives for this long, failed logins are forgotten, so that new ones can be tried.
constexpr int64_t pauseAfterTriesSecs = 30;

} // namespace

RestAPIAuthHandler& RestAPIAuthHandler::getInstance() {
    // Created with new and never deleted, so the callbacks that capture `this` can't outlive it,
    // even while the program exits.
    static auto& instance = *new RestAPIAuthHandler;
    return instance;
}

void RestAPIAuthHandler::submitRequest(const engine::RefPtr<ZvTxHttpRequest>& request,
                                       ZvTxHttpRequest::DocumentFn onSuccess, ZvTxHttpRequest::DocumentFn onError) {
    if (submissionsBlocked)
        return;
    request->onSuccess = std::move(onSuccess);
    request->onError = std::move(onError);
    request->on401 = [this](engine::HttpResponse* response) {
        engine::log("error!!! request UnAuthorized!! Trying to login again");
        onError401(response);
    };
    request->resubmissions = 0;
    forgetOldTries();
    // With a maximum of 3, the fourth 401 in a row raises retryCount to 4. From then on, calls
    // fail here without being sent, until forgetOldTries() or a successful login resets the
    // counter.
    if (retryCount > AppConfig::Ins().rest_401_max_retries)
        return GameHttpHelper::inst().failLater(request, unauthorized);

    addCommonParams(*request);
    if (!authToken.empty())
        request->header.addHeaderField(tokenField, authToken);
    if (UserDetailManager* player = UserDetailManager::inst())
        player->registerIfNeeded();
    GameHttpHelper::inst().submitRequest(request, false);
}

void RestAPIAuthHandler::submitRequestWithoutAuth(const engine::RefPtr<ZvTxHttpRequest>& request,
                                                  ZvTxHttpRequest::DocumentFn onSuccess,
                                                  ZvTxHttpRequest::DocumentFn onError) {
    if (submissionsBlocked)
        return;
    request->onSuccess = std::move(onSuccess);
    request->onError = std::move(onError);
    addCommonParams(*request);
    GameHttpHelper::inst().submitRequest(request, false);
}

void RestAPIAuthHandler::addCommonParams(ZvTxHttpRequest& request) const {
    const AppConfig& config = AppConfig::Ins();
    request.addParam("userId", Utils::int64ToString(UserDetailManager::localUserId()));
    request.addParam("appVersion", Utils::intToString(config.appVersionCode));
    request.addParam("osType", Utils::intToString(config.getOSType()));
    request.addParam("appID", Utils::intToString(config.app_id));
    request.addParam("userBillingLocale", AppConfig::getUserBillingLocale());
}

void RestAPIAuthHandler::onError401(engine::HttpResponse* response) {
    if (submissionsBlocked)
        return;
    const engine::RefPtr<ZvTxHttpRequest> request = static_cast<ZvTxHttpRequest*>(response->request());
    const int32_t bound = AppConfig::Ins().rest_401_max_retries;
    // A player without an id has nothing to log in with, so this branch registers them and leaves
    // retryCount alone. Only the request's own counter limits it: with a maximum of 3, the request
    // is sent again three times and fails at the fourth 401.
    if (UserDetailManager* player = UserDetailManager::inst(); player && player->getUserId() < 1) {
        if (request->resubmissions++ >= bound)
            return GameHttpHelper::inst().failLater(request, unauthorized);
        player->registerIfNeeded();
        return GameHttpHelper::inst().submitRequest(request, false);
    }
    forgetOldTries();
    lastTrySecs = TimeUtils::steadySecs();
    // Too many logins in a row didn't help, so don't try another one for now. See forgetOldTries().
    if (retryCount++ >= bound)
        return GameHttpHelper::inst().failLater(request, unauthorized);
    // Logins work, but this call is still refused.
    if (request->resubmissions >= bound) {
        // Takes back the increment made above. The fault lies with this one call, and counting it
        // would bring all other calls closer to being refused.
        --retryCount;
        return GameHttpHelper::inst().failLater(request, unauthorized);
    }
    ++request->resubmissions;
    // Update the parameters, because the player may have been registered in the meantime.
    addCommonParams(*request);
    // The request keeps its place in the queue, but the login overtakes it by priority. It is
    // therefore still queued when onLoginAnswer() hands out the new token.
    GameHttpHelper::inst().submitRequest(request, true);
    submitLoginRequest();
}

void RestAPIAuthHandler::forgetOldTries() {
    const int64_t player = UserDetailManager::localUserId();
    // The count also starts again for another player, since the failed logins of one say nothing
    // about the next.
    if (player != triedPlayer || TimeUtils::steadySecs() - lastTrySecs > pauseAfterTriesSecs)
        retryCount = 0;
    triedPlayer = player;
}

void RestAPIAuthHandler::submitLoginRequest() {
    if (submissionsBlocked)
        return;
    auto login = engine::make<ZvTxHttpRequest>(EHttpRequestType::REST);
    login->addParam("username", Utils::int64ToString(UserDetailManager::localUserId()));
    login->addParam("password", PlatformUtilities::getDeviceId1());
    addCommonParams(*login);
    login->setUrl(URLUtils::constructURL(AppConfig::Ins().rest_server_base_url, "/login"));
    login->setMethod(ZvTxHttpRequest::POST);
    login->onSuccess = [this](const rapidjson::Document& document, engine::HttpResponse* response) {
        onLoginAnswer(document, *response);
    };
    // The login bypasses submitRequest() and gets its own 401 handler, which only writes to the
    // log. With onError401() here, a refused login would start another login.
    login->on401 = [](engine::HttpResponse*) { engine::log("error!!! 401 while login!!"); };
    login->onError = [](const rapidjson::Document&, engine::HttpResponse*) { engine::log("error!!! while login!!"); };
    GameHttpHelper::inst().submitRequestOnTopPriority(login);
}

void RestAPIAuthHandler::onLoginAnswer(const rapidjson::Document& document, const engine::HttpResponse& response) {
    if (!document.IsObject()) {
        engine::log("server response couldn't be parsed!");
        // The old token and retryCount stay as they are, so an unreadable answer doesn't count as
        // a successful login.
        return;
    }
    authToken = URLUtils::getXAuthTokenFromHeader(response.headers());
    HTTPHeader header;
    header.addHeaderField(tokenField, authToken);
    GameHttpHelper::inst().updateHeaderInQueuedRequests(header, EHttpRequestType::REST);
    // A request's resubmissions aren't reset here, so a call that is refused after every
    // successful login still comes to an end.
    retryCount = 0;
}
