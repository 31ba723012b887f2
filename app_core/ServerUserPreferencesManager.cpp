/*
 * Packs one named preference, with both its number and its text, into a REST request for the
 * current user and hands it to RestAPIAuthHandler. The outcome is only printed, so the caller
 * learns nothing about it.
 */
#include "app_core/ServerUserPreferencesManager.h"

#include "app_core/AppConfig.h"
#include "app_core/RestAPIAuthHandler.h"
#include "app_core/URLUtils.h"
#include "app_core/UserDetailManager.h"
#include "app_core/Utils.h"

ServerUserPreferencesManager& ServerUserPreferencesManager::getInstance() {
    static ServerUserPreferencesManager instance;
    return instance;
}

void ServerUserPreferencesManager::syncPreferenceToServer(const std::string& name, int64_t numericValue,
                                                          const std::string& stringValue) {
    URLParams params;
    params.addParam("preferenceName", name);
    params.addParam("numericValue", Utils::int64ToString(numericValue));
    params.addParam("stringValue", stringValue);

    const UserDetailManager* user = UserDetailManager::inst();
    // Before UserDetailManager is initialized there is no user object, and -1 stands in for the
    // id. The path then becomes /user/-1/userPreference/update.
    const std::string userId = Utils::int64ToString(user ? user->getUserId() : -1);
    const auto request = engine::make<ZvTxHttpRequest>(EHttpRequestType::REST, params);
    request->setMethod(0);
    request->baseUrl =
        URLUtils::constructURL(AppConfig::Ins().rest_server_base_url, "/user/" + userId + "/userPreference/update");
    // The callbacks capture nothing, so they can run after this method has returned.
    RestAPIAuthHandler::getInstance().submitRequest(
        request, [](const auto&, auto*) { std::printf("\n success!!! syncPreferenceToServer  "); },
        [](const auto&, auto*) { std::printf("\n error!!! syncPreferenceToServer failed block"); });
}
