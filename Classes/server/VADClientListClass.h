#pragma once

#include "Classes/cards/FlatBuffers.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

class ClientInfo;
struct FBSClientList;

// The participants of one room, as the server sends them and the tables look them up. Copies share the records.
// There is no lock: a list that is rebuilt on one thread and read on another is guarded by its owner.
class VADClientListClass {
public:
    void addClient(std::shared_ptr<ClientInfo> client) { clients.push_back(std::move(client)); }
    void removeLastClient() { clients.pop_back(); }

    // The first that fits, or null.
    std::shared_ptr<ClientInfo> getClient(int64_t sid) const;
    std::shared_ptr<ClientInfo> getClientForUserId(int64_t userId) const;
    // The name to show; "Joker" for an unknown id.
    std::string getNameForClientId(int64_t sid) const;
    std::string getFbIdClientId(int64_t sid) const;
    // Of those who have an account.
    std::vector<int64_t> getAllUserIds() const;
    const std::vector<std::shared_ptr<ClientInfo>>& getClients() const { return clients; }

    flatbuffers::Offset<FBSClientList> serializeToFlatBuffer(flatbuffers::FlatBufferBuilder& builder) const;
    // Replaces the list.
    bool deserializeFromFlatBuffer(const FBSClientList& table);

private:
    std::vector<std::shared_ptr<ClientInfo>> clients;
};
