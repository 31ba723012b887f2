#pragma once

#include "Classes/server/BaseRoomManager.h"
#include "app_core/settings/EGameVariation.h"

#include <vector>

class ClientInfo;
class GameServer;
class ServerConfig;
class UserServerHistoryManager;

// Finds or creates rooms for players who join, moves players out of crowded rooms, and removes empty rooms.
class RoomManager : public BaseRoomManager {
public:
    // Removes rooms that have only bots and spectators.
    void removeEmptyRooms() override;
    virtual void checkAndSwitchUsers(GameServer& server);

    // Adds the client to a room: the preferred one, the friend's, another suitable one or a new one. If
    // `joinExistingRoom` is false, it's always a new one. `friendClient` may be null. Returns null if a new room is
    // needed but can't be created, for example because the client has too many chips.
    std::shared_ptr<GameRoom> findFreeRoomAndAddPlayer(int64_t preferredRoomId, bool joinExistingRoom,
                                                       const std::shared_ptr<ClientInfo>& client,
                                                       std::shared_ptr<ClientInfo> friendClient, GameServer& server,
                                                       EGameVariation variation, UserServerHistoryManager& history);
    // Returns a suitable room with seats for both the client and this bot, or null. Prefers one where the bot plays.
    std::shared_ptr<GameRoom> findRoomForBoth(const ClientInfo& client, int64_t botUserId,
                                              EGameVariation variation) const;

private:
    using RoomList = std::vector<std::shared_ptr<GameRoom>>;

    std::shared_ptr<GameRoom> findRequestedRoom(int64_t preferredRoomId, const ClientInfo& client,
                                                EGameVariation variation) const;
    std::shared_ptr<GameRoom> searchRoom(const ClientInfo& client, EGameVariation variation,
                                         UserServerHistoryManager& history, const ServerConfig& config) const;
    void splitRoom(GameRoom& room, GameServer& server);
    void moveRichClient(const std::shared_ptr<ClientInfo>& client, const RoomList& suitableRooms);
};

// Returns the first room that the user hasn't joined recently, or null.
std::shared_ptr<GameRoom> getPreferredFreeRoom(int64_t userId, const std::vector<std::shared_ptr<GameRoom>>& candidates,
                                               UserServerHistoryManager& history);
