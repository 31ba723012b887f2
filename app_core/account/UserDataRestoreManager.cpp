#include "app_core/account/UserDataRestoreManager.h"

#include "app_core/account/User.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/account/UserFullProfileDataManager.h"
#include "app_core/http/RestGet.h"
#include "engine/core/Json.h"

namespace {

constexpr int64_t refreshMs = 10 * 60 * 60 * 1000;

constexpr RestGetTexts consoleTexts = {":: success  ", ":: callback catch block  ", ":: request failed block "};

} // namespace

UserDataRestoreManager& UserDataRestoreManager::getInstance() {
    static UserDataRestoreManager instance;
    return instance;
}

UserDataRestoreManager::UserDataRestoreManager()
    : connectedAccountsState(RestAPIDataState::CONNECTED_ACCOUNTS, refreshMs),
      restoreState(RestAPIDataState::USER_RESTORE, refreshMs) {}

void UserDataRestoreManager::checkAndFetchAllConnectedAccountsInfo() {
    if (!connectedAccountsState.refreshNeeded())
        return;
    connectedAccountsState.onDataFetchStart();
    fetchAllConnectedAccountsInfo();
}

void UserDataRestoreManager::fetchAllConnectedAccountsInfo() {
    restGet(
        "fetchAllConnectedAccountsInfo", "/user/getAllConnectedAccountsForRestore", {},
        [this](const rapidjson::Document& document, bool success) {
            if (!success) {
                connectedAccountsState.errorOccurred();
                return;
            }
            connectedAccounts = AllConnectedAccountsResponse::createFromJsonObject(document);
            connectedAccountsState.successFullyFetched();
            fetchFullProfileInfosForConnectedUsers();
        },
        consoleTexts);
}

void UserDataRestoreManager::fetchFullProfileInfosForConnectedUsers() {
    if (!connectedAccounts)
        return;
    for (const auto& user : connectedAccounts->userList)
        UserFullProfileDataManager::getInstance().checkAndRefreshData(user->getUserId());
}

void UserDataRestoreManager::restoreUserFromServer(int64_t oldUserId, int64_t connectedAccountId) {
    URLParams params;
    params.addParam("oldUserId", std::to_string(oldUserId));
    params.addParam("newUserId", std::to_string(UserDetailManager::localUserId()));
    params.addParam("connectedAccountId", std::to_string(connectedAccountId));
    restGet(
        "restoreUserFromServer", "/user/restoreUsersDataToNewDevice", params,
        [this](const rapidjson::Document& document, bool success) {
            if (!success) {
                restoreState.errorOccurred();
                return;
            }
            restoreAnswer = RestoreUserResponse::createFromJsonObject(document);
            restoreState.successFullyFetched();
        },
        consoleTexts);
}
