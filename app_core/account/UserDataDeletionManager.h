#pragma once

#include "app_core/account/UserDataDeletionRequestResponse.h"
#include "app_core/http/RestAPIDataState.h"

#include <memory>

// Asks the server to delete the account's data, and deletes the data on the device. The outcome of a request is
// announced by SignalManager::onRestServerDataChange with data type USER_DATA_DELETION. A refusal isn't an error: it
// arrives as a response whose `success` is false. Main thread only.
class UserDataDeletionManager {
public:
    static UserDataDeletionManager& getInstance();

    // If the request fails, sends it once more before reporting an error. The server may have deleted the account
    // although its response was lost.
    void sendDataDeletionRequestToServer();
    // From then on, no preferences are saved until the app is restarted.
    void deleteAllDataOnDevice();

    // The server's response to the deletion request. Null until it has arrived.
    std::shared_ptr<UserDataDeletionRequestResponse> answer;

private:
    UserDataDeletionManager();
    void send(bool mayAskAgain);

    RestAPIDataState state;
};
