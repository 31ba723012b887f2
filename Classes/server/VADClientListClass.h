#pragma once

#include "Classes/cards/FlatBuffers.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

class ClientInfo;
struct FBSClientList;

// The participants of one room, as the server sends them to its clients. Copies are shallow: changing a participant's
// ClientInfo changes it in all copies. Not thread-safe: if several threads use a list, its owner must guard it.
class VADClientListClass {
public:
    void addClient(std::shared_ptr<ClientInfo> client) { clients.push_back(std::move(client)); }
    void removeLastClient() { clients.pop_back(); }

    // These return the first match, or null.
    std::shared_ptr<ClientInfo> getClient(int64_t sid) const;
    std::shared_ptr<ClientInfo> getClientForUserId(int64_t userId) const;
    // Returns the name to show, or "Joker" if the id is unknown.
    std::string getNameForClientId(int64_t sid) const;
    std::string getFbIdClientId(int64_t sid) const;
    // Returns the ids of all participants who have an account.
    std::vector<int64_t> getAllUserIds() const;
    const std::vector<std::shared_ptr<ClientInfo>>& getClients() const { return clients; }

    flatbuffers::Offset<FBSClientList> serializeToFlatBuffer(flatbuffers::FlatBufferBuilder& builder) const;
    // Replaces the list with the one in a message.
    bool deserializeFromFlatBuffer(const FBSClientList& table);

private:
    std::vector<std::shared_ptr<ClientInfo>> clients;
};
