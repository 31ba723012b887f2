#pragma once

#include <cstdint>
#include <string>

// The rules for a name that the player types: stricter than those for names that are shown.
class UserNameUtil {
public:
    enum class ErrorInName : int32_t {
        NONE = 0,
        TOO_SHORT = 1,
        TOO_LONG = 2,
        STARTS_WITH_SPACE = 3,
        STARTS_WITH_DOT = 4,
        STARTS_WITHOUT_LETTER = 5,
        TOO_MANY_SPACES = 6,
        NOT_ALPHANUMERIC = 7,
    };

    // Lengths are in bytes. A dot anywhere makes it NOT_ALPHANUMERIC.
    static ErrorInName checkNameOK(const std::string& name, int32_t minLength, int32_t maxLength);
};
