#pragma once

#include <cstdint>
#include <map>
#include <memory>

class ClientInfo;

// The clients of one server by their ids. Guarded by the server's lock.
class ServerClientInfoManager {
public:
    using ClientMap = std::map<int64_t, std::shared_ptr<ClientInfo>>;

    void addNewClient(const std::shared_ptr<ClientInfo>& client);
    void removeClientInfo(int64_t sid) { clients.erase(sid); }
    // These return null if there is no such client.
    std::shared_ptr<ClientInfo> getClientOfId(int64_t sid) const;
    std::shared_ptr<ClientInfo> getClientOfUserId(int64_t userId) const;
    const ClientMap& getClients() const { return clients; }

private:
    ClientMap clients;
};
