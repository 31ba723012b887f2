#pragma once

#include <cstdint>
#include <string>

// Which server hosts a table.
enum class EConnectionMode : int32_t {
    // The server inside the app.
    OFFLINE = 0,
    ONLINE = 1,
    // Uses the server inside the app if no online server responds.
    ONLINE_OR_LOCAL = 2,
};

std::string EConnectionMode_toDisplayString(EConnectionMode mode);
std::string EConnectionMode_toAnalticsString(EConnectionMode mode);
