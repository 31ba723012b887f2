#pragma once

#include <cstdint>
#include <string>

// A bot's identity, as players see it.
struct BotInfo {
    std::string name;
    std::string fbId;
    int64_t profilePicId = 0;
    int64_t botId = 0;
    bool isVIP = false;
    int64_t userId = 0;
    std::string cdnProfilePicId;
    std::string nameV2;
    // The name has only a number, such as "Guest66101".
    bool isGuest = false;
};
