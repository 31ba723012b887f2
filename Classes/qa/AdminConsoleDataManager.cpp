/*
 * Requests the server status over HTTP and keeps the parsed result along with a state that says
 * whether it's being fetched, ready or failed. fetchServerStatusIfNeeded() asks that state first
 * and marks the start of a fetch, then calls fetchServerStatus(), which builds the request. Its
 * callbacks end in either a new status or an error in the state, so readers should check
 * getState() before they use getStatus().
 */
#include "Classes/qa/AdminConsoleDataManager.h"

#include "app_core/http/GameHttpHelper.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/ProtectedSettings.h"
#include "app_core/text/Utils.h"
#include "engine/core/Core.h"
#include "engine/core/Json.h"

namespace AdminConsole {

namespace {

constexpr int64_t refreshMs = 600'000;
constexpr uint32_t statusPort = 8081;
constexpr uint32_t joinPort = 6067;

// Reads "HOST" or "HOST:PORT".
AdminConsoleDataManager::Address readAddress(const char* setting, uint32_t usualPort) {
    const std::string text = ProtectedSettings::get(setting);
    // The last colon separates the port: "HOST:9000" gives HOST and 9000, while "HOST" gets the
    // usual port.
    const size_t colon = text.rfind(':');
    if (colon == std::string::npos)
        return {text, usualPort};
    return {text.substr(0, colon), static_cast<uint32_t>(Utils::stringToInt64(text.substr(colon + 1)))};
}

} // namespace

AdminConsoleDataManager& AdminConsoleDataManager::getInstance() {
    static AdminConsoleDataManager instance;
    return instance;
}

AdminConsoleDataManager::AdminConsoleDataManager() : state(1, refreshMs) {}

AdminConsoleDataManager::Address AdminConsoleDataManager::getJoinServer() {
    return readAddress("admin_join_server", joinPort);
}

void AdminConsoleDataManager::fetchServerStatusIfNeeded() {
    if (!state.refreshNeeded())
        return;
    state.onDataFetchStart();
    fetchServerStatus();
}

// Despite the name, the two credentials are added as request parameters and not as headers.
void AdminConsoleDataManager::addPasswordHeader(ZvTxHttpRequest& request) const {
    request.addParam("authstr1", ProtectedSettings::get("admin_status_credential1"));
    request.addParam("authstr2", ProtectedSettings::get("admin_status_credential2"));
}

void AdminConsoleDataManager::fetchServerStatus() {
    const AppConfig& config = AppConfig::Ins();
    // Both flags are required: the configuration must allow the admin mode, and it must have been
    // turned on in this run.
    if (!config.adminModeAllowed || !config.runTimeAdmin)
        return;
    const auto request = engine::make<ZvTxHttpRequest>(EHttpRequestType::REST);
    const Address server = readAddress("admin_status_host", statusPort);
    request->setMethod(ZvTxHttpRequest::GET);
    request->setUrl("http://" + server.host + ":" + std::to_string(server.port) + "/poker/json");
    addPasswordHeader(*request);

    // The URL contains the credentials, so it must not be logged.
    const auto fail = [this](const char* reason) {
        engine::log("%s", reason);
        state.errorOccurred();
    };
    // A response that arrives can still fail here, if it isn't an object or if one of its rooms or
    // players isn't.
    request->onSuccess = [this, fail](const rapidjson::Document& document, engine::HttpResponse*) {
        if (!document.IsObject()) {
            fail("server response couldn't be parsed! ");
            return;
        }
        try {
            // The new status is complete before it's assigned. If parsing throws, the previous one
            // stays as it was.
            status = TCPServerStatus::createFromJsonObject(document);
        } catch (const std::exception&) {
            fail("\n error!!! failed to connect to remote-server  ");
            return;
        }
        // Change the state after the status, so that whoever sees the data as ready reads the new
        // one.
        state.successFullyFetched();
    };
    request->onError = [fail](const rapidjson::Document&, engine::HttpResponse*) { fail("\n error!!! while login!!"); };
    request->on401 = [fail](engine::HttpResponse*) { fail("\n error!!! 401 while login!!"); };
    GameHttpHelper::inst().submitRequest(request, false);
}

} // namespace AdminConsole
