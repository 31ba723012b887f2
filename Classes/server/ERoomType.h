#pragma once

#include <cstdint>
#include <string>

// The kind of a room in statistics. Every room in use is PKR_NORMAL.
enum class ERoomType : int32_t {
    PKR_NORMAL = 0,
    PKR_SITNGO = 1,
    PKR_JUMP = 2,
    BLACKJACK_NORMAL = 100,
    TEENPATTI_NORMAL = 200,
};

std::string ERoomType_toString(ERoomType type);
// PKR_NORMAL for a text that names no type.
ERoomType ERoomType_fromString(const std::string& text);
