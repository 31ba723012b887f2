#pragma once

#include "Classes/qa/AdminConsoleStatus.h"
#include "app_core/http/RestAPIDataState.h"

class ZvTxHttpRequest;

namespace AdminConsole {

// Fetches what the online game server tells administrators, and keeps the last answer. Its address and credentials lie
// in the protected settings. Main thread only.
class AdminConsoleDataManager {
public:
    static AdminConsoleDataManager& getInstance();

    // At most every ten minutes.
    void fetchServerStatusIfNeeded();
    // Nothing leaves the device unless the console was unlocked.
    void fetchServerStatus();
    void addPasswordHeader(ZvTxHttpRequest& request) const;

    const RestAPIDataState& getState() const { return state; }
    const TCPServerStatus& getStatus() const { return status; }

    struct Address {
        std::string host;
        uint32_t port = 0;
    };
    // The game server whose players are listed.
    static Address getJoinServer();

private:
    AdminConsoleDataManager();

    RestAPIDataState state;
    TCPServerStatus status;
};

} // namespace AdminConsole
