#pragma once

#include "app_core/settings/EGameId.h"
#include "engine/core/JsonFwd.h"

#include <cstdint>
#include <string>
#include <vector>

// The status of a game server: its rooms and their players. Members that are missing or have the wrong type keep their
// defaults. A room or player that isn't an object throws an exception.

struct AdminConsoleClientInfo {
    static AdminConsoleClientInfo createFromJsonObject(const rapidjson::Value& json, EGameId game, int64_t position);

    EGameId gameId = EGameId::POKER;
    int64_t sid = -1;
    // Index of the player's room in TCPServerStatus::rooms.
    int64_t roomPosition = 0;
    int64_t userId = -1;
    std::string name;
    int64_t money = -1;
    float moneyRatio = 0;
};

namespace AdminConsole {

struct RoomInfo {
    static RoomInfo createFromJsonObject(const rapidjson::Value& json, int64_t position);

    int64_t roomId = -1;
    int64_t roomPosition = 0;
    EGameId gameId = EGameId::POKER;
    int64_t minBuyIn = -1;
    int64_t maxBuyIn = -1;
    bool isHackerRoom = false;
    std::vector<AdminConsoleClientInfo> clients;
};

struct TCPServerStatus {
    static TCPServerStatus createFromJsonObject(const rapidjson::Value& json);
    void createDerivedData();

    int32_t numRooms = -1;
    int32_t numUsers = -1;
    std::vector<RoomInfo> rooms;
    // Players of all rooms, in the order of the rooms.
    std::vector<AdminConsoleClientInfo> allPlayers;
};

} // namespace AdminConsole
