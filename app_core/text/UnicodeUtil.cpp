/*
 * Decodes UTF-8 with the utf8 library and tests code points, so that lengths and ranges don't
 * depend on the number of bytes. The utf8_ checks validate a text before they decode it, then use
 * the utf32_ checks or range tables. Checking a name and cleaning one share the same limits and
 * the same set of special characters.
 */
#include "app_core/text/UnicodeUtil.h"

#include <utf8.h>

namespace {

constexpr size_t maxNameLength = 50;
constexpr int maxNameSpaces = 5;

constexpr std::pair<char32_t, char32_t> arabicRanges[] = {
    {0x060C, 0x06F9},
    {0x1E80, 0x1EF9},
    {0xFB51, 0xFD2C},
    {0xFDF2, 0xFEFC},
};

template <typename Ranges>
bool isInOneOf(const Ranges& ranges, char32_t c) {
    return std::ranges::any_of(ranges, [&](const auto& range) { return c >= range.first && c <= range.second; });
}

bool isSpecialChar(char32_t c) {
    return UnicodeUtil::utf32_isControlChar(c) || UnicodeUtil::utf32_isDoubleQuote(c) ||
           UnicodeUtil::utf32_isSingleQuote(c) || UnicodeUtil::utf32_isForwardSlash(c) ||
           UnicodeUtil::utf32_isBackSlash(c) || UnicodeUtil::utf32_isTilde(c);
}

} // namespace

bool UnicodeUtil::utf8_isValid(const std::string& text) {
    return utf8::is_valid(text.begin(), text.end());
}

std::u32string UnicodeUtil::utf8To32String(const std::string& text) {
    std::u32string result;
    // utf8to32() throws on invalid input, so decoding stops where find_invalid() points. For a
    // valid text that is its end.
    utf8::utf8to32(text.begin(), utf8::find_invalid(text.begin(), text.end()), std::back_inserter(result));
    return result;
}

bool UnicodeUtil::utf32_isCharInRange(char32_t c, char32_t first, char32_t last) {
    return c >= first && c <= last;
}

bool UnicodeUtil::utf32_isControlChar(char32_t c) {
    // Includes tabs and line breaks, delete (0x7F) and the second block of control characters,
    // 0x80 to 0x9F.
    return c <= 0x1F || utf32_isCharInRange(c, 0x7F, 0x9F);
}

bool UnicodeUtil::utf32_isSpace(char32_t c) {
    // Other spaces, such as the no-break space U+00A0, count as ordinary characters in names.
    return c == U' ';
}

bool UnicodeUtil::utf32_isDoubleQuote(char32_t c) {
    return c == U'"';
}

bool UnicodeUtil::utf32_isSingleQuote(char32_t c) {
    return c == U'\'';
}

bool UnicodeUtil::utf32_isBackSlash(char32_t c) {
    return c == U'\\';
}

bool UnicodeUtil::utf32_isForwardSlash(char32_t c) {
    return c == U'/';
}

bool UnicodeUtil::utf32_isTilde(char32_t c) {
    return c == U'`';
}

int UnicodeUtil::utf32_getNumberOfSpaces(const std::u32string& text) {
    return static_cast<int>(std::ranges::count_if(text, utf32_isSpace));
}

int UnicodeUtil::utf32_getNumberOfControlChars(const std::u32string& text) {
    return static_cast<int>(std::ranges::count_if(text, utf32_isControlChar));
}

int UnicodeUtil::utf32_getNumberOfSpecialChars(const std::u32string& text) {
    return static_cast<int>(std::ranges::count_if(text, isSpecialChar));
}

bool UnicodeUtil::utf32_isValidName(const std::u32string& name) {
    // Comparing the spaces with the length rejects names made of spaces alone: three spaces have a
    // length of 3, and 3 < 3 is false.
    const int spaces = utf32_getNumberOfSpaces(name);
    return !name.empty() && name.size() <= maxNameLength && spaces <= maxNameSpaces &&
           static_cast<size_t>(spaces) < name.size() && utf32_getNumberOfSpecialChars(name) == 0;
}

bool UnicodeUtil::utf8_isValidUserName(const std::string& name) {
    // The validity check must come first, because decoding would silently drop everything after an
    // error and only the start would be judged.
    return utf8_isValid(name) && utf32_isValidName(utf8To32String(name));
}

std::string UnicodeUtil::utf8_toUserName(const std::string& name) {
    // Replace invalid bytes with a control character, which is removed below.
    std::string whole;
    utf8::replace_invalid(name.begin(), name.end(), std::back_inserter(whole), 0x7F);
    std::u32string rest;
    int spaces = 0;
    // A space is counted only if it passes the tests before it, so the first five stay and later
    // ones are dropped. The result can still be empty or all spaces, which utf8_isValidUserName()
    // rejects.
    for (const char32_t c : utf8To32String(whole))
        if (rest.size() < maxNameLength && !isSpecialChar(c) && (!utf32_isSpace(c) || ++spaces <= maxNameSpaces))
            rest += c;
    return utf8::utf32to8(rest);
}

bool UnicodeUtil::utf8_hasArabicChars(const std::string& text) {
    return utf8_isValid(text) &&
           std::ranges::any_of(utf8To32String(text), [](char32_t c) { return isInOneOf(arabicRanges, c); });
}

bool UnicodeUtil::utf8_stringAllCharsInRange(const std::string& text,
                                             const std::vector<std::pair<char32_t, char32_t>>& ranges) {
    // An empty text passes, as it has no character outside the ranges.
    return utf8_isValid(text) &&
           std::ranges::all_of(utf8To32String(text), [&](char32_t c) { return isInOneOf(ranges, c); });
}
