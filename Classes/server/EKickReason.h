#pragma once

#include <cstdint>

// Why the server is going to disconnect a client.
enum class EKickReason : int32_t {
    NONE = -1,
    BANKRUPT = 5,
    IDLE = 6,
    ADMINISTRATOR = 10,
};
