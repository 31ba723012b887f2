#pragma once

#include "app_core/settings/EConnectionMode.h"
#include "app_core/settings/EGameId.h"
#include "app_core/settings/EGameVariation.h"

#include <cstdint>
#include <string>

// The table that the player is about to join.
struct ClientConnectionContext {
    void setDefaultValues() { *this = {}; }

    EConnectionMode connectionMode = EConnectionMode::ONLINE_OR_LOCAL;
    EGameId gameId = EGameId::INVALID;
    EGameVariation gameVariation = EGameVariation::NONE;
    int64_t preferredRoomId = -1;
    int64_t friendUserIdToJoin = -1;
    int64_t buyInAmount = -1;
    // If set, the address of the table's server. Otherwise, the configured server is used.
    std::string customTCPServerIP;
    uint32_t customTCPServerPort = 0;
};
