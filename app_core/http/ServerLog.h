#pragma once

#include <cstdint>
#include <string_view>

// How much a message matters: what goes wrong, what happens, and every step of it.
enum class LOGLEVEL : int32_t {
    ERROR = 1,
    INFO = 2,
    TRACE = 3,
};

// The log of the game servers, filtered by one level for the whole process. Any thread.
class ServerLog {
public:
    static void log(LOGLEVEL level, std::string_view message);
    // Messages of a higher number are dropped.
    static void setLogLevel(int level);
};
