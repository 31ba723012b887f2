#pragma once

#include "app_core/account/AllConnectedAccountsResponse.h"
#include "app_core/account/RestoreUserResponse.h"
#include "app_core/http/RestAPIDataState.h"

#include <memory>

// Fetches the list of the player's earlier accounts, and asks the server to move the data of one of them to the current
// account. Changes nothing on the device. Main thread only.
class UserDataRestoreManager {
public:
    static UserDataRestoreManager& getInstance();

    void checkAndFetchAllConnectedAccountsInfo();
    void fetchAllConnectedAccountsInfo();
    void fetchFullProfileInfosForConnectedUsers();
    void restoreUserFromServer(int64_t oldUserId, int64_t connectedAccountId);

    // The player's earlier accounts. Null until the server has responded.
    std::shared_ptr<AllConnectedAccountsResponse> connectedAccounts;
    std::shared_ptr<RestoreUserResponse> restoreAnswer;

private:
    UserDataRestoreManager();

    RestAPIDataState connectedAccountsState;
    RestAPIDataState restoreState;
};
