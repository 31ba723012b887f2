#include "app_core/settings/ServerUserPreferencesManager.h"

#include "app_core/account/UserDetailManager.h"
#include "app_core/http/RestGet.h"
#include "app_core/text/Utils.h"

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

    restGet("syncPreferenceToServer",
            "/user/" + Utils::int64ToString(UserDetailManager::localUserId()) + "/userPreference/update", params,
            [](const rapidjson::Document&, bool) {});
}
