/*
 * Offers the server calls as methods that return at once without effect, apart from two: one
 * reports failure to its callback and the other builds a web address from the configuration. No
 * data arrives through this class, so callers keep what they already have.
 */
#include "app_core/ServerRestAPI.h"

#include "app_core/AppConfig.h"

ServerRestAPI& ServerRestAPI::getInstance() {
    // Never deleted, so it can still be used during shutdown.
    static auto& instance = *new ServerRestAPI;
    return instance;
}

// Nothing is sent yet.
void ServerRestAPI::getDataFromServerOnAppStart() {}
void ServerRestAPI::checkAndFetchConfigData() {}
void ServerRestAPI::getAppConfigDataFromServer() {}
void ServerRestAPI::getPlayAgeSignalPolicyConfigFromServer() {}
void ServerRestAPI::getSaleDataFromServer() {}
void ServerRestAPI::getCDNInfoForProfilePic(const std::string&) {}
void ServerRestAPI::createOrUpdateUser(const std::string&, const std::string&, const std::string&, const std::string&,
                                       const std::string&, int32_t, bool) {}
void ServerRestAPI::saveUserCurrencyOnServer(ECurrency, int64_t, int64_t, const std::string&,
                                             const std::map<std::string, std::string>&) {}
void ServerRestAPI::sendPurchaseEventOnServer(int64_t, int64_t, int64_t, const std::string&) {}
void ServerRestAPI::sendPreferenceSecurityStatus(const std::string&) {}
void ServerRestAPI::reportAbuse(int64_t, int32_t, int64_t) {}
void ServerRestAPI::admin_clearUserFromRankings(int64_t) {}
void ServerRestAPI::getAllRankingsData() {}

void ServerRestAPI::submitPlayAgeSignalStatus(int32_t, int32_t, std::function<void(bool)> onDone) {
    // The callback runs with false before this method returns, so the caller must be ready for it
    // already. An empty callback is allowed.
    if (onDone)
        onDone(false);
}

std::string ServerRestAPI::getPrivacyPolicyURL() const {
    // The path brings its own leading slash, so the configured base address should end without
    // one.
    return AppConfig::Ins().rest_server_base_url + "/pages/privacypolicy";
}
