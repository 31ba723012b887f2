#pragma once

#include <string>
#include <utility>
#include <vector>

// Judges text by its code points: whether it is valid, acceptable as a name, drawable with a font. Invalid UTF-8 passes
// no test.
class UnicodeUtil {
public:
    static bool utf8_isValid(const std::string& text);
    // Of invalid text the part before the fault.
    static std::u32string utf8To32String(const std::string& text);

    static bool utf32_isCharInRange(char32_t c, char32_t first, char32_t last);
    static bool utf32_isControlChar(char32_t c);
    static bool utf32_isSpace(char32_t c);
    static bool utf32_isDoubleQuote(char32_t c);
    static bool utf32_isSingleQuote(char32_t c);
    static bool utf32_isBackSlash(char32_t c);
    static bool utf32_isForwardSlash(char32_t c);
    // The grave accent.
    static bool utf32_isTilde(char32_t c);

    static int utf32_getNumberOfSpaces(const std::u32string& text);
    static int utf32_getNumberOfControlChars(const std::u32string& text);
    // Control characters, quotes, slashes and the grave accent.
    static int utf32_getNumberOfSpecialChars(const std::u32string& text);

    // A name that others may see: 1 to 50 code points of any script.
    static bool utf32_isValidName(const std::u32string& name);
    static bool utf8_isValidUserName(const std::string& name);
    // What is left of a name once all is gone that may not stand in one.
    static std::string utf8_toUserName(const std::string& name);

    static bool utf8_hasArabicChars(const std::string& text);
    // The ranges are inclusive.
    static bool utf8_stringAllCharsInRange(const std::string& text,
                                           const std::vector<std::pair<char32_t, char32_t>>& ranges);
};
