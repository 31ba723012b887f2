#pragma once

#include "Classes/qa/AdminConsoleStatus.h"
#include "app_core/http/RestAPIDataState.h"

class ZvTxHttpRequest;

namespace AdminConsole {

// Fetches the status of the online game server for administrators, and keeps the last one. The server's address and
// credentials are in the protected settings. Main thread only.
class AdminConsoleDataManager {
public:
    static AdminConsoleDataManager& getInstance();

    // Fetches the status at most every ten minutes.
    void fetchServerStatusIfNeeded();
    // Fetches the status immediately. Sends nothing unless the admin console has been unlocked.
    void fetchServerStatus();
    void addPasswordHeader(ZvTxHttpRequest& request) const;

    const RestAPIDataState& getState() const { return state; }
    const TCPServerStatus& getStatus() const { return status; }

    struct Address {
        std::string host;
        uint32_t port = 0;
    };
    // Returns the address of the game server whose players are listed.
    static Address getJoinServer();

private:
    AdminConsoleDataManager();

    RestAPIDataState state;
    TCPServerStatus status;
};

} // namespace AdminConsole
