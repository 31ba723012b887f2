#pragma once

#include <cstdint>
#include <string>

// Checks and shortens players' names.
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

    // The longest name that players can choose.
    static constexpr int32_t longestName = 15;

    // Checks a name that the player typed. The rules are stricter than those for displaying a name. Lengths are in
    // bytes. Returns NOT_ALPHANUMERIC for any name that contains a dot, so STARTS_WITH_DOT never occurs.
    static ErrorInName checkNameOK(const std::string& name, int32_t minLength, int32_t maxLength);
    // Cuts a name after `longestName` characters, since names from a social login can be longer.
    static std::string shorten(const std::string& name, bool addEllipsis);
};
