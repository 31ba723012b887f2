/*
 * Formats, cuts, splits, trims and converts texts, without any state besides constant byte tables.
 * Case changes and character classes cover ASCII only and leave the bytes of longer UTF-8
 * sequences alone. utf8_substr() steps by code points, and truncateStringToMaxLength() builds on
 * it to avoid cutting through a character. The byte tables give a quick answer to whether a text
 * needs a closer look at its font.
 */
#include "app_core/text/Utils.h"

#include <cstdarg>

namespace {

// Texts are ASCII or UTF-8, so these checks mustn't depend on the device's locale.
constexpr bool isSpace(char c) {
    return c == ' ' || (c >= '\t' && c <= '\r');
}
constexpr bool isLower(char c) {
    return c >= 'a' && c <= 'z';
}
constexpr bool isUpper(char c) {
    return c >= 'A' && c <= 'Z';
}
constexpr bool isAlphaNum(char c) {
    return isLower(c) || isUpper(c) || (c >= '0' && c <= '9');
}
constexpr char upper(char c) {
    return isLower(c) ? static_cast<char>(c - 'a' + 'A') : c;
}
constexpr char lower(char c) {
    return isUpper(c) ? static_cast<char>(c - 'A' + 'a') : c;
}

// The same six characters as in isSpace(), so keep both in step.
constexpr std::string_view whiteSpace = " \t\n\v\f\r";

using ByteSet = std::array<bool, 256>;

constexpr void add(ByteSet& set, std::string_view bytes) {
    for (const char c : bytes)
        set[static_cast<uint8_t>(c)] = true;
}

// Only the listed characters count as English. A slash, a semicolon or a tab isn't among them.
constexpr ByteSet englishBytes = [] {
    ByteSet set{};
    add(set, "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789");
    add(set, " \n_.,?<>!#$%^&*():+-='@\"");
    return set;
}();

// Each accented letter adds its UTF-8 bytes one by one: "ä" adds 0xC3 and 0xA4. Unlisted letters
// made of such bytes pass too, for example "Ĥ" (0xC4 0xA4).
constexpr ByteSet displayBytes = [] {
    ByteSet set = englishBytes;
    add(set, "àāäÄöÖõêéüÜßČĆŠŽçčćđšž");
    return set;
}();

bool allIn(const ByteSet& set, const std::string& text) {
    return std::ranges::all_of(text, [&](char c) { return set[static_cast<uint8_t>(c)]; });
}

// Returns the number of bytes of a code point that starts with this byte, or 0 if none can.
constexpr size_t sequenceLength(char lead) {
    const auto byte = static_cast<uint8_t>(lead);
    if (byte < 0x80)
        return 1;
    if (byte >= 0xc0 && byte < 0xe0)
        return 2;
    if (byte >= 0xe0 && byte < 0xf0)
        return 3;
    if (byte >= 0xf0 && byte < 0xf8)
        return 4;
    // 0x80 to 0xBF only continue a code point, and no code point starts with 0xF8 or above.
    return 0;
}

} // namespace

std::string Utils::string_format(const char* format, ...) {
    va_list arguments;
    va_start(arguments, format);
    va_list again;
    // The first vsnprintf() call, which only measures, uses up `arguments`, so the second needs a
    // copy.
    va_copy(again, arguments);
    const int length = std::vsnprintf(nullptr, 0, format, arguments);
    va_end(arguments);
    std::string text;
    if (length > 0) {
        // The extra byte is for the final zero that vsnprintf() writes. It is cut off again below.
        text.resize(static_cast<size_t>(length) + 1);
        std::vsnprintf(text.data(), text.size(), format, again);
        text.resize(text.find('\0'));
    }
    va_end(again);
    return text;
}

// Values are used in order, whether the placeholder is %s or %d: "%s: %d%%" with "Win" and "5"
// gives "Win: 5%". Placeholders without a value stay in the text, surplus values are ignored, and
// inserted values aren't searched for placeholders.
std::string Utils::fillPlaceholders(const std::string& text, const std::vector<std::string>& values) {
    std::string result;
    auto value = values.begin();
    for (size_t i = 0; i < text.size(); ++i) {
        const char next = text[i] == '%' && i + 1 < text.size() ? text[i + 1] : '\0';
        if (next == '%') {
            result += '%';
            ++i;
        } else if ((next == 's' || next == 'd') && value != values.end()) {
            result += *value++;
            ++i;
        } else {
            result += text[i];
        }
    }
    return result;
}

std::string Utils::truncateStringToMaxLength(const std::string& text, size_t maxLength, bool addEllipsis) {
    const std::string start = utf8_substr(text, 0, maxLength);
    // maxLength counts code points, and a text never has more of them than bytes, so a text this
    // short is returned whole. The ellipsis comes on top of the limit: "abcdef" cut to 3 gives
    // "abc...".
    if (text.size() <= maxLength || start == text)
        return text;
    return start + (addEllipsis ? "..." : "");
}

std::string Utils::toSingleLine(std::string text) {
    // Without the cast, the bytes of non-ASCII letters would be negative where char is signed, and
    // would be replaced too.
    std::ranges::replace_if(text, [](char c) { return static_cast<unsigned char>(c) < 0x20; }, ' ');
    return text;
}

std::string Utils::utf8_substr(const std::string& text, size_t start, size_t count) {
    // Both default to the end, so a start beyond the text gives an empty result and a large count
    // gives the rest. In "aäb" the code points begin at bytes 0, 1 and 3, so start 1 and count 1
    // give bytes 1 and 2, "ä".
    size_t begin = text.size();
    size_t end = text.size();
    size_t codePoint = 0;
    for (size_t i = 0; i < text.size(); ++codePoint) {
        if (codePoint == start)
            begin = i;
        // Written as a subtraction, because the sum could overflow.
        if (codePoint >= start && codePoint - start == count)
            end = i;
        const size_t length = sequenceLength(text[i]);
        // An impossible first byte empties the result even if it comes after the wanted part.
        if (length == 0)
            return "";
        i += length;
    }
    return text.substr(begin, end - begin);
}

std::vector<std::string>& Utils::split(const std::string& text, char delimiter, std::vector<std::string>& out) {
    for (size_t start = 0; start < text.size();) {
        // Empty parts are kept, except after a final delimiter: "a,,b," gives "a", "" and "b".
        // Parts are added to what `out` already contains.
        const size_t end = std::min(text.find(delimiter, start), text.size());
        out.push_back(text.substr(start, end - start));
        start = end + 1;
    }
    return out;
}

std::vector<std::string> Utils::split(const std::string& text, char delimiter) {
    std::vector<std::string> parts;
    split(text, delimiter, parts);
    return parts;
}

std::vector<std::string> Utils::split(const std::string& text, const std::string& delimiter) {
    std::vector<std::string> parts;
    // The delimiter is searched for as a whole but skipped as a set of characters, so there are no
    // empty parts: "a, , b" split at ", " gives "a" and "b". It mustn't be empty, or the loop
    // wouldn't advance.
    size_t start = text.find_first_not_of(delimiter);
    while (start != std::string::npos) {
        const size_t end = text.find(delimiter, start);
        parts.push_back(text.substr(start, end - start));
        start = text.find_first_not_of(delimiter, end);
    }
    return parts;
}

std::string Utils::join(const std::vector<std::string>& parts, const std::string& separator) {
    std::string text;
    for (const std::string& part : parts) {
        // Compares addresses, not contents, so a later part equal to the first still gets its
        // separator.
        if (&part != &parts.front())
            text += separator;
        text += part;
    }
    return text;
}

std::string Utils::capitalizeFirstCharactersOffAllWords(const std::string& text) {
    std::string result = text;
    bool atWordStart = true;
    for (char& c : result) {
        if (isSpace(c)) {
            atWordStart = true;
        } else if (isLower(c) || isUpper(c)) {
            // Digits and signs don't end the word start, so "(two pair)" becomes "(Two Pair)".
            if (atWordStart)
                c = upper(c);
            atWordStart = false;
        }
    }
    return result;
}

std::string Utils::toUpperCase(const std::string& text) {
    std::string result = text;
    std::ranges::transform(result, result.begin(), upper);
    return result;
}

std::string Utils::toLowerCase(const std::string& text) {
    std::string result = text;
    std::ranges::transform(result, result.begin(), lower);
    return result;
}

std::string Utils::ltrim(std::string& text) {
    text.erase(0, text.find_first_not_of(whiteSpace));
    return text;
}

std::string Utils::rtrim(std::string& text) {
    // If there is only white space, npos + 1 wraps to 0 and everything is erased.
    text.erase(text.find_last_not_of(whiteSpace) + 1);
    return text;
}

std::string Utils::trim(std::string& text) {
    std::string result = rtrim(text);
    return ltrim(result);
}

bool Utils::stringStartsWith(const std::string& text, const std::string& prefix) {
    return text.starts_with(prefix);
}

std::string Utils::eraseLeft(const std::string& text, const std::string& prefix) {
    return text.starts_with(prefix) ? text.substr(prefix.size()) : text;
}

std::string Utils::removePrefixIfPresent(const std::string& text, const std::string& prefix) {
    return eraseLeft(text, prefix);
}

std::string Utils::removeCharsFromString(const std::string& text, const char* characters) {
    std::string result = text;
    std::erase_if(result, [set = std::string_view(characters)](char c) { return set.find(c) != set.npos; });
    return result;
}

std::string Utils::replaceSubstring(const std::string& text, const std::string& from, const std::string& to) {
    std::string result = text;
    if (from.empty())
        return result;
    // Continues behind the inserted text, so replacing "a" with "aa" comes to an end.
    for (size_t at = result.find(from); at != std::string::npos; at = result.find(from, at + to.size()))
        result.replace(at, from.size(), to);
    return result;
}

int Utils::numberOfOccurencesInString(const std::string& text, const std::string& part) {
    int count = 0;
    if (part.empty())
        return count;
    // Matches don't overlap: "aa" occurs once in "aaa".
    for (size_t at = text.find(part); at != std::string::npos; at = text.find(part, at + part.size()))
        ++count;
    return count;
}

std::string Utils::getAlphaNumString(const std::string& text, bool allowWhiteSpace, bool allowPrintable) {
    // Cuts at the first character that isn't allowed instead of filtering: "abc-12" gives "abc".
    // Non-ASCII bytes always end the result.
    const auto end = std::ranges::find_if_not(text, [&](char c) {
        return isAlphaNum(c) || (allowWhiteSpace && isSpace(c)) || (allowPrintable && c > ' ' && c <= '~');
    });
    return {text.begin(), end};
}

bool Utils::isStringAppropriateName(const std::string& text) {
    if (text.empty() || text.front() == ' ' || text.front() == '.')
        return false;
    return std::ranges::count(text, ' ') < 2 && std::ranges::count(text, '.') < 2;
}

bool Utils::doesStringContainNonEnglishChars(const std::string& text) {
    return !allIn(englishBytes, text);
}

// Checks bytes, not characters: a character passes if each of its bytes occurs in some displayable letter.
bool Utils::doesStringContainNonStandardCharsForDisplay(const std::string& text) {
    return !allIn(displayBytes, text);
}

std::string Utils::bufferToString(const char* data, int length) {
    std::string text;
    // Bytes become signed decimal numbers without a separator: 0x01 0xFF gives "1-1".
    for (int i = 0; i < length; ++i)
        text += std::to_string(static_cast<signed char>(data[i]));
    return text;
}

int Utils::stringToInt(const std::string& text) {
    using Limits = std::numeric_limits<int>;
    // Values out of range stop at the limits of int: "3000000000" gives 2147483647. A text without
    // a number gives 0, and anything after the number is ignored.
    return static_cast<int>(
        std::clamp<long long>(std::strtoll(text.c_str(), nullptr, 10), Limits::min(), Limits::max()));
}

int64_t Utils::stringToInt64(const std::string& text) {
    return std::strtoll(text.c_str(), nullptr, 10);
}

long Utils::stringToLong(const std::string& text) {
    // long has only 32 bits on some platforms, where larger values stop at its limits.
    return std::strtol(text.c_str(), nullptr, 10);
}

bool Utils::stringToBool(const std::string& text) {
    return text == "true";
}

float Utils::stringToFloat(const std::string& text) {
    // Unlike the integer conversions, std::stod() throws if the text has no number.
    return static_cast<float>(std::stod(text));
}

int64_t Utils::stringWithCommasToInt64(const std::string& text) {
    return stringToInt64(removeCharsFromString(text, ","));
}

int Utils::appVersionToInt(const std::string& version) {
    // Joins the digits of all parts, so "1.2.3" gives 123. Results are comparable only between
    // versions whose parts have the same numbers of digits.
    return static_cast<int>(stringToInt64(removeCharsFromString(version, ".")));
}
