/*
 * Looks up a room's participants by a linear search and converts the list to and from its
 * FlatBuffers form. Both lookups by id share one search helper, and the name and fbId getters
 * build on the lookup by sid, so they also use the first match.
 */
#include "Classes/server/VADClientListClass.h"

#include "Classes/server/ClientInfo.h"
#include "Classes/server/schemas/Messages_generated.h"

#include <algorithm>

namespace {

template <typename Fits>
std::shared_ptr<ClientInfo> findClient(const std::vector<std::shared_ptr<ClientInfo>>& clients, Fits fits) {
    const auto found = std::find_if(clients.begin(), clients.end(), fits);
    return found == clients.end() ? nullptr : *found;
}

} // namespace

std::shared_ptr<ClientInfo> VADClientListClass::getClient(int64_t sid) const {
    return findClient(clients, [sid](const auto& client) { return client->sid == sid; });
}

std::shared_ptr<ClientInfo> VADClientListClass::getClientForUserId(int64_t userId) const {
    return findClient(clients, [userId](const auto& client) { return client->userId == userId; });
}

std::string VADClientListClass::getNameForClientId(int64_t sid) const {
    const auto client = getClient(sid);
    if (!client)
        return "Joker";
    // The newer field wins, and the plain name is the fallback while it is empty.
    return client->nameV2.empty() ? client->name : client->nameV2;
}

std::string VADClientListClass::getFbIdClientId(int64_t sid) const {
    const auto client = getClient(sid);
    return client ? client->fbId : std::string();
}

std::vector<int64_t> VADClientListClass::getAllUserIds() const {
    std::vector<int64_t> ids;
    for (const auto& client : clients)
        if (client->userId > 0)
            ids.push_back(client->userId);
    return ids;
}

flatbuffers::Offset<FBSClientList>
VADClientListClass::serializeToFlatBuffer(flatbuffers::FlatBufferBuilder& builder) const {
    // The participants' tables must be complete before the list's table is started, since
    // FlatBuffers can't nest the building of tables.
    std::vector<flatbuffers::Offset<FBSClientInfo>> tables;
    for (const auto& client : clients)
        tables.push_back(client->serializeToFlatBuffer(builder, false));
    return CreateFBSClientList(builder, builder.CreateVector(tables));
}

bool VADClientListClass::deserializeFromFlatBuffer(const FBSClientList& table) {
    // Happens before the message is looked at, so a message without a client vector leaves an
    // empty list.
    clients.clear();
    if (table.clients()) {
        for (const FBSClientInfo* info : *table.clients()) {
            // Creates new objects instead of updating the old ones, so copies of the list that
            // share those don't change.
            auto client = std::make_shared<ClientInfo>();
            client->deserializeFromBuffer(*info);
            clients.push_back(std::move(client));
        }
    }
    return true;
}
