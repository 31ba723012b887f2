#pragma once

#include <string>
#include <utility>
#include <vector>

// Checks texts by their code points: whether they are valid, acceptable as a name or displayable with a font. All
// checks fail for invalid UTF-8.
class UnicodeUtil {
public:
    static bool utf8_isValid(const std::string& text);
    // If the text is invalid, returns the part before the first error.
    static std::u32string utf8To32String(const std::string& text);

    static bool utf32_isCharInRange(char32_t c, char32_t first, char32_t last);
    static bool utf32_isControlChar(char32_t c);
    static bool utf32_isSpace(char32_t c);
    static bool utf32_isDoubleQuote(char32_t c);
    static bool utf32_isSingleQuote(char32_t c);
    static bool utf32_isBackSlash(char32_t c);
    static bool utf32_isForwardSlash(char32_t c);
    // Checks for a grave accent, despite the name.
    static bool utf32_isTilde(char32_t c);

    static int utf32_getNumberOfSpaces(const std::u32string& text);
    static int utf32_getNumberOfControlChars(const std::u32string& text);
    // Counts control characters, quotes, slashes and grave accents.
    static int utf32_getNumberOfSpecialChars(const std::u32string& text);

    // Returns true for a name of 1 to 50 code points of any script, with at most five spaces and no special characters.
    static bool utf32_isValidName(const std::u32string& name);
    static bool utf8_isValidUserName(const std::string& name);
    // Removes everything that isn't allowed in a name.
    static std::string utf8_toUserName(const std::string& name);

    static bool utf8_hasArabicChars(const std::string& text);
    // Both ends of each range are included.
    static bool utf8_stringAllCharsInRange(const std::string& text,
                                           const std::vector<std::pair<char32_t, char32_t>>& ranges);
};
