#include "app_core/account/UserDataDeletionManager.h"

#include "app_core/account/UserDetailManager.h"
#include "app_core/http/RestGet.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/settings/PlatformUtilities.h"
#include "app_core/settings/ProtectedSettings.h"
#include "app_core/text/Utils.h"
#include "app_core/text/ZvFileUtils.h"
#include "engine/core/Json.h"
#include "engine/store/Store.h"

namespace {

// Returns a token that proves that the request comes from this account. It's a hash of the player's id plus a secret
// number, which the server knows too.
std::string deletionToken() {
    const int64_t offset = Utils::stringToInt64(ProtectedSettings::get("deletion_token_offset"));
    return Utils::hashUserID(UserDetailManager::localUserId() + offset);
}

} // namespace

UserDataDeletionManager& UserDataDeletionManager::getInstance() {
    static UserDataDeletionManager instance;
    return instance;
}

UserDataDeletionManager::UserDataDeletionManager() : state(RestAPIDataState::USER_DATA_DELETION) {}

void UserDataDeletionManager::sendDataDeletionRequestToServer() {
    send(true);
}

void UserDataDeletionManager::send(bool mayAskAgain) {
    URLParams params;
    params.addParam("secret", deletionToken());
    restGet("sendDataDeletionRequestToServer", "/user/submitUserDataDeletionRequest", params,
            // If a listener throws, restGet calls this function a second time, with `success` false. Don't repeat the
            // request in that case, since it has succeeded.
            [this, mayAskAgain](const rapidjson::Document& document, bool success) mutable {
                if (success) {
                    mayAskAgain = false;
                    answer = UserDataDeletionRequestResponse::createFromJsonObject(document);
                    state.successFullyFetched();
                } else if (mayAskAgain) {
                    send(false);
                } else {
                    state.errorOccurred();
                }
            },
            {":: success  ", ":: callback catch block  ", ":: request failed block "});
}

void UserDataDeletionManager::deleteAllDataOnDevice() {
    // The game goes on until the player closes the app, maybe at a table. Save nothing any more, or the next player
    // would get the old data back.
    engine::store().hold();
    // Delete the account's id last. If the app is killed in between, the next player must not get the old quests and
    // rewards.
    ZvFileUtils::getInstance().deleteDirectory("cdn_others/user_quests");
    ZvFileUtils::getInstance().deleteDirectory("cdn_others/future_events");
    // Photos of the player and of others, named by their ids in the social network.
    ZvFileUtils::getInstance().deleteDirectory("facebook");
    PlatformUtilities::clearAllUserPreferences();
    GameUserPreferences::Inst().clearAllCache();
}
