#pragma once

#include "app_core/text/ENumericSystem.h"

#include <cstddef>
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <tuple>
#include <vector>

class Hashids;

// Functions for texts, numbers, times, small files and player codes. They have no state and are thread-safe. Texts are
// UTF-8. White space means spaces and the bytes 9 to 13.
class Utils {
public:
    // Numbers to text.

    static std::string intToString(int value);
    static std::string longToString(long value);
    static std::string int64ToString(int64_t value);
    static std::string uint64ToString(uint64_t value);
    // Rounds to two decimal places.
    static std::string floatToString(float value);
    // Returns for example 1,234,567. The separator depends on the player's language.
    static std::string intToCommaFormatted(int value);
    static std::string int64ToCommaFormatted(int64_t value);
    // Returns for example 12,34,567 in the Indian system.
    static std::string int64ToCommaFormattedV2(int64_t amount, ENumericSystem system);

    // The displayed text, the number in front of the suffix, the divisor (-1 if the amount wasn't shortened) and the
    // suffix.
    using ShortAmount = std::tuple<std::string, float, int64_t, std::string>;
    // Shortens amounts with more than maxDigits digits, for example to 2.5M or 25 Lakh. In other amounts, only the
    // digits are grouped.
    static ShortAmount getShortStringTupleFromInt64(int64_t amount, int maxDigits, ENumericSystem system);
    static std::string getShortStringFromInt64(int64_t amount, int maxDigits, ENumericSystem system);
    // Returns the short form if it is a whole number or ends in .5, otherwise the full amount.
    static std::string int64ToShortStringIfRoundedOff(int64_t amount, int maxDigits, ENumericSystem system);

    static int getNumberOfDigits(int64_t value);
    // Rounds up to the next hundred if the result is between the limits. Otherwise returns the value itself.
    static int64_t roundOffInt64ToDivisibleBy100(int64_t value, int64_t lower, int64_t upper);
    // Does the same for chips that a player or bot chooses. Keeps amounts up to 500, and very large ones.
    static int64_t roundOffChips(int64_t chips, int64_t lower, int64_t upper);
    static bool areFloatsEqual(float a, float b, float tolerance);
    static std::string intToRomanNumberString(int value);

    // Times to text.

    // Returns for example 25:01:01, or 01d:01:01:01 with days.
    static std::string intSecondsToTimerString(int64_t seconds, bool withDays);
    // Show only the two or three largest units. Two elements are for example 01d:01h, 01h:01m or 01m:01s.
    static std::string intSecondsToTimerStringLimitingToTwoElements(int64_t seconds);
    static std::string intSecondsToTimerStringLimitingToThreeElements(int64_t seconds);
    // Returns for example "12 minutes", "3 Hrs" or "2 days". Uses hours above minuteLimit minutes, and days above
    // hourLimit hours.
    static std::string int64SecondsToMinsOrHrsOrDays(int64_t seconds, int minuteLimit, int hourLimit);

    // Texts with placeholders.

    // Like printf. The format must be a literal, which the compiler checks. For translated texts, use
    // fillPlaceholders().
    static std::string string_format(const char* format, ...) __attribute__((format(printf, 1, 2)));
    // Replaces each %s and %d with the next value, and %% with %. Placeholders without a value are kept and surplus
    // values are ignored, so this is safe for any text.
    static std::string fillPlaceholders(const std::string& text, const std::vector<std::string>& values);

    // Texts.

    // The length is counted in code points. If a long text contains an invalid UTF-8 byte, at most the ellipsis is
    // left.
    static std::string truncateStringToMaxLength(const std::string& text, size_t maxLength, bool addEllipsis);
    // Replaces line breaks and other control characters with spaces.
    static std::string toSingleLine(std::string text);
    // Positions are counted in code points. Returns an empty string if the text contains an invalid UTF-8 byte.
    static std::string utf8_substr(const std::string& text, size_t start, size_t count = std::string::npos);

    // With a character as the delimiter, empty parts are kept, except after the last delimiter.
    static std::vector<std::string>& split(const std::string& text, char delimiter, std::vector<std::string>& out);
    static std::vector<std::string> split(const std::string& text, char delimiter);
    // With a string as the delimiter, empty parts are dropped.
    static std::vector<std::string> split(const std::string& text, const std::string& delimiter);
    static std::string join(const std::vector<std::string>& parts, const std::string& separator);

    // These three change only ASCII letters.
    static std::string capitalizeFirstCharactersOffAllWords(const std::string& text);
    static std::string toUpperCase(const std::string& text);
    static std::string toLowerCase(const std::string& text);

    // These return the trimmed text and also trim the argument. trim() trims the argument only at the end.
    static std::string ltrim(std::string& text);
    static std::string rtrim(std::string& text);
    static std::string trim(std::string& text);

    static bool stringStartsWith(const std::string& text, const std::string& prefix);
    static std::string eraseLeft(const std::string& text, const std::string& prefix);
    static std::string removePrefixIfPresent(const std::string& text, const std::string& prefix);
    static std::string removeCharsFromString(const std::string& text, const char* characters);
    static std::string replaceSubstring(const std::string& text, const std::string& from, const std::string& to);
    static int numberOfOccurencesInString(const std::string& text, const std::string& part);

    // Returns the beginning of the text, up to the first character that isn't an ASCII letter, a digit or allowed by
    // one of the flags.
    static std::string getAlphaNumString(const std::string& text, bool allowWhiteSpace, bool allowPrintable);
    static bool isStringAppropriateName(const std::string& text);
    static bool doesStringContainNonEnglishChars(const std::string& text);
    // Returns true if the text may need another font than the usual ones.
    static bool doesStringContainNonStandardCharsForDisplay(const std::string& text);
    static std::string bufferToString(const char* data, int length);

    // Text to numbers. These return 0 if the text doesn't start with a number.

    static int stringToInt(const std::string& text);
    static int64_t stringToInt64(const std::string& text);
    static long stringToLong(const std::string& text);
    static bool stringToBool(const std::string& text);
    // Unlike stringToInt() and the others, throws if the text doesn't start with a number.
    static float stringToFloat(const std::string& text);
    static int64_t stringWithCommasToInt64(const std::string& text);
    // Returns for example 1102 for version 1.10.2.
    static int appVersionToInt(const std::string& version);

    // Files and paths.

    // Returns the contents of the file, or nullopt if it can't be opened.
    static std::optional<std::string> getFileData(const std::string& path);
    // Appends the data to the file.
    static void writeDataToFile(const std::string& path, std::string_view data);
    // The result includes "." and "..".
    static std::vector<std::string> getFilesInDirectory(const std::string& path);
    static std::string getDirectoryPathFromFilePath(const std::string& path);
    static std::string getFileNameFromPath(const std::string& path);
    static std::string getFileExtension(const std::string& path);
    static std::string removeFileExtension(const std::string& path);

    // Reads lines of the form key=value, without trimming them. If a line contains several "=", loadStringMapFromData()
    // keeps everything after the first one, but loadStringMapFromFile() only the part up to the second.
    static std::map<std::string, std::string> loadStringMapFromData(const std::string& text);
    static std::map<std::string, std::string> loadStringMapFromFile(const std::string& path);

    // Encodings.

    static std::string url_encode(const std::string& text);
    static std::string base64_encode(std::string_view data);
    // Returns nullopt if the length isn't a multiple of 4 or a character is invalid.
    static std::optional<std::string> base64_decode(std::string_view text);

    // Random numbers and time.

    // The text consists of digits and letters.
    static std::string generateRandomString(int length);
    static void seedRandom();
    static uint64_t mix_for_seed(uint64_t a, uint64_t b, uint64_t c);
    static int64_t getRandomInt64WithProbability(const std::vector<int64_t>& values,
                                                 const std::vector<int64_t>& weights);
    // The time since 1970, from the device's clock.
    static int64_t getTimeInMillis();
    static int64_t getTimeInSecs();

    // Converts user ids to the codes that players see.

    static Hashids getUserIDHashFunction();
    static std::string hashUserID(int64_t userId);
    // Returns -1 if the code is invalid or mistyped. Not case-sensitive.
    static int64_t decodeHashedUserID(const std::string& text);
    // Returns true if the text has the form of a code. It may still be invalid.
    static bool isHashedUserIDStringValid(const std::string& text);
};

// Returns the amount in the edition's numeric system. If it has more than maxDigits digits, it's shortened, for example
// to "2.5M" or "25 Lakh".
std::string shortAmount(int64_t amount, int maxDigits = 5);
