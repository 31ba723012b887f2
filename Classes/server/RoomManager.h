#pragma once

#include "Classes/server/BaseRoomManager.h"
#include "app_core/settings/EGameVariation.h"

#include <vector>

class ClientInfo;
class GameServer;
class ServerConfig;
class UserServerHistoryManager;

// Finds the room for a player who joins, makes new ones, moves players out of crowded rooms, and lets empty rooms go.
class RoomManager : public BaseRoomManager {
public:
    // A room without players, waiting and broke players is empty.
    void removeEmptyRooms() override;
    virtual void checkAndSwitchUsers(GameServer& server);

    // Puts the client in a room: the preferred one, that of the friend (who may be null), one that fits, or a new one.
    // Null when the client is too rich to get a new room.
    std::shared_ptr<GameRoom> findFreeRoomAndAddPlayer(int64_t preferredRoomId, bool joinExistingRoom,
                                                       const std::shared_ptr<ClientInfo>& client,
                                                       std::shared_ptr<ClientInfo> friendClient, GameServer& server,
                                                       EGameVariation variation, UserServerHistoryManager& history);

private:
    using RoomList = std::vector<std::shared_ptr<GameRoom>>;

    std::shared_ptr<GameRoom> findRequestedRoom(int64_t preferredRoomId, const ClientInfo& client,
                                                EGameVariation variation) const;
    std::shared_ptr<GameRoom> searchRoom(const ClientInfo& client, EGameVariation variation,
                                         UserServerHistoryManager& history, const ServerConfig& config) const;
    void splitRoom(GameRoom& room, GameServer& server);
    void moveRichClient(const std::shared_ptr<ClientInfo>& client, const RoomList& suitableRooms);
};

// The first room that the user has not been put in lately, or null.
std::shared_ptr<GameRoom> getPreferredFreeRoom(int64_t userId, const std::vector<std::shared_ptr<GameRoom>>& candidates,
                                               UserServerHistoryManager& history);
