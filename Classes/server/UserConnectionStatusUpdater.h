#pragma once

#include "Classes/server/ServerClientInfoManager.h"

#include <atomic>
#include <cstdint>

class GameRoom;
class RoomManager;
class ServerConfig;

// Tells the statistics which players sit in which room: each coming and going at once, and now and then everybody.
// One for all servers of the process, which also share the interval.
class UserConnectionStatusUpdater {
public:
    static UserConnectionStatusUpdater& getInstance();

    void updateConnectionForUser(int64_t userId, bool connected, const GameRoom& room, const ServerConfig& config);
    // Once in every frame of a server's game loop.
    void periodicCheck(const ServerClientInfoManager::ClientMap& clients, const RoomManager& roomManager,
                       const ServerConfig& config);
    void updateConnectionStatusForAllUsers(const ServerClientInfoManager::ClientMap& clients,
                                           const RoomManager& roomManager, const ServerConfig& config);

private:
    // Seconds since 1970.
    std::atomic<int64_t> lastUpdateSecs{0};
};
