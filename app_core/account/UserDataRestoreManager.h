#pragma once

#include "app_core/account/AllConnectedAccountsResponse.h"
#include "app_core/account/RestoreUserResponse.h"
#include "app_core/http/RestAPIDataState.h"

#include <memory>

// Asks the server which earlier accounts of the player may come to this device, and for one of them to be moved to the
// account that plays here. Changes nothing on the device. Main thread only.
class UserDataRestoreManager {
public:
    static UserDataRestoreManager& getInstance();

    void checkAndFetchAllConnectedAccountsInfo();
    void fetchAllConnectedAccountsInfo();
    void fetchFullProfileInfosForConnectedUsers();
    void restoreUserFromServer(int64_t oldUserId, int64_t connectedAccountId);

    // Null until an answer arrived.
    std::shared_ptr<AllConnectedAccountsResponse> connectedAccounts;
    std::shared_ptr<RestoreUserResponse> restoreAnswer;

private:
    UserDataRestoreManager();

    RestAPIDataState connectedAccountsState;
    RestAPIDataState restoreState;
};
