#pragma once

#include <cstdint>
#include <string>

// The kind of a room in statistics. Currently all rooms are PKR_NORMAL.
enum class ERoomType : int32_t {
    PKR_NORMAL = 0,
    PKR_SITNGO = 1,
    PKR_JUMP = 2,
    BLACKJACK_NORMAL = 100,
    TEENPATTI_NORMAL = 200,
};

std::string ERoomType_toString(ERoomType type);
// Returns PKR_NORMAL if the string is unknown.
ERoomType ERoomType_fromString(const std::string& text);
