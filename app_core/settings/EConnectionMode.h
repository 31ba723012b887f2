#pragma once

#include <cstdint>
#include <string>

// Where the server of a table is.
enum class EConnectionMode : int32_t {
    // The server inside the app.
    OFFLINE = 0,
    ONLINE = 1,
    // Online, and the server inside the app when no other answers.
    ONLINE_OR_LOCAL = 2,
};

std::string EConnectionMode_toDisplayString(EConnectionMode mode);
std::string EConnectionMode_toAnalticsString(EConnectionMode mode);
