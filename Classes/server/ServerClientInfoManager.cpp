/*
 * Keeps the clients in a map by `sid`, so finding one by user id means searching through the map.
 */
#include "Classes/server/ServerClientInfoManager.h"

#include "Classes/server/ClientInfo.h"

void ServerClientInfoManager::addNewClient(const std::shared_ptr<ClientInfo>& client) {
    clients[client->sid] = client;
}

std::shared_ptr<ClientInfo> ServerClientInfoManager::getClientOfId(int64_t sid) const {
    const auto found = clients.find(sid);
    return found == clients.end() ? nullptr : found->second;
}

// User ids below 1 match nobody. If several clients share a user id, the one with the lowest sid
// is returned.
std::shared_ptr<ClientInfo> ServerClientInfoManager::getClientOfUserId(int64_t userId) const {
    if (userId > 0) {
        for (const auto& [sid, client] : clients)
            if (client->userId == userId)
                return client;
    }
    return nullptr;
}
