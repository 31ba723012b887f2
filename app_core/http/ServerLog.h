#pragma once

#include <cstdint>
#include <string_view>

// The importance of a message: errors, events, or every single step.
enum class LOGLEVEL : int32_t {
    ERROR = 1,
    INFO = 2,
    TRACE = 3,
};

// The log of the game servers. One level applies to the whole process. Thread-safe.
class ServerLog {
public:
    static void log(LOGLEVEL level, std::string_view message);
    // Drops messages whose LOGLEVEL is higher than this.
    static void setLogLevel(int level);
};
