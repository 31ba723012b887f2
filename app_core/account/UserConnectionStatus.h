#pragma once

#include "app_core/settings/EGameVariation.h"
#include "engine/core/Json.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

// The server, room and game at which a player is sitting. Game servers report it to the backend, and friends can ask
// the backend for it.
class UserConnectionStatus {
public:
    UserConnectionStatus() = default;
    UserConnectionStatus(int64_t user, int64_t room, int64_t minBuyIn, int64_t maxBuyIn, bool isConnected,
                         const std::string& serverIP, uint32_t serverPort, const std::string& game,
                         EGameVariation variation)
        : userId(user), roomId(room), connected(isConnected), roomMinBuyIn(minBuyIn), roomMaxBuyIn(maxBuyIn),
          tcpServerIP(serverIP), tcpServerPort(serverPort), gameId(game), gameVariation(variation) {}

    // Throws if a member has the wrong type or the value isn't an object.
    static std::shared_ptr<UserConnectionStatus> createFromJsonObject(const rapidjson::Value& json);

    // Writes this status into the JSON object.
    void getJsonObject(rapidjson::Value& object, rapidjson::Document::AllocatorType& allocator) const;
    std::string getJsonString() const;
    static std::string getJsonStringForVector(const std::vector<UserConnectionStatus>& statuses);

    int64_t userId = -1;
    int64_t roomId = -1;
    bool connected = false;
    int64_t roomMinBuyIn = 0;
    int64_t roomMaxBuyIn = 0;
    std::string tcpServerIP;
    uint32_t tcpServerPort = 0;
    // The name of an EGameId.
    std::string gameId;
    EGameVariation gameVariation = EGameVariation::NONE;
};
