#pragma once

#include "Classes/server/ServerClientInfoManager.h"

#include <atomic>
#include <cstdint>

class GameRoom;
class RoomManager;
class ServerConfig;

// Reports to the statistics server which players are in which room: immediately when somebody joins or leaves, and for
// all connected players at regular intervals. All servers of the process share one instance and its interval.
class UserConnectionStatusUpdater {
public:
    static UserConnectionStatusUpdater& getInstance();

    void updateConnectionForUser(int64_t userId, bool connected, const GameRoom& room, const ServerConfig& config);
    // Reports all players if the interval has passed. Call it in every frame of a server's game loop.
    void periodicCheck(const ServerClientInfoManager::ClientMap& clients, const RoomManager& roomManager,
                       const ServerConfig& config);
    void updateConnectionStatusForAllUsers(const ServerClientInfoManager::ClientMap& clients,
                                           const RoomManager& roomManager, const ServerConfig& config);

private:
    // When all players were last reported, in seconds since 1970.
    std::atomic<int64_t> lastUpdateSecs{0};
};
