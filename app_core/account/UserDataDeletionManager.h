#pragma once

#include "app_core/account/UserDataDeletionRequestResponse.h"
#include "app_core/events/Signal.h"
#include "app_core/http/RestAPIDataState.h"

#include <memory>

// Has the account's data deleted by the server, and wipes what lies on the device. The outcome of a request comes as
// the signal of data type 27; a refusal is an answer without success, not a failure. Main thread only.
class UserDataDeletionManager {
public:
    static UserDataDeletionManager& getInstance();

    // Asks twice before it fails: with an answer that got lost the server has forgotten the account already.
    void sendDataDeletionRequestToServer();
    void deleteAllDataOnDevice();

    // Null until an answer arrived.
    std::shared_ptr<UserDataDeletionRequestResponse> answer;

    // The device is about to be wiped: every store that lives in memory drops its content without saving, or it would
    // write it back later.
    static Signal<void()> onDeleteAllDataOnDevice;

private:
    UserDataDeletionManager();
    void send(bool mayAskAgain);

    RestAPIDataState state;
};
