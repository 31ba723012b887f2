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

// Text, numbers, times, small files and player codes: functions without a state of their own, for any thread. Texts
// are UTF-8; white space is the space and the bytes 9 to 13.
class Utils {
public:
    // Numbers to text.

    static std::string intToString(int value);
    static std::string longToString(long value);
    static std::string int64ToString(int64_t value);
    static std::string uint64ToString(uint64_t value);
    // Two decimals.
    static std::string floatToString(float value);
    // 1,234,567, or as the player's language parts it.
    static std::string intToCommaFormatted(int value);
    static std::string int64ToCommaFormatted(int64_t value);
    // 12,34,567 in the Indian system.
    static std::string int64ToCommaFormattedV2(int64_t amount, ENumericSystem system);

    // What is shown, the number before the suffix, what the amount was divided by (-1: it was not shortened), suffix.
    using ShortAmount = std::tuple<std::string, float, int64_t, std::string>;
    // Shortens an amount of more than maxDigits digits: 2.5M, 25 Lakh. Others are grouped in threes.
    static ShortAmount getShortStringTupleFromInt64(int64_t amount, int maxDigits, ENumericSystem system);
    static std::string getShortStringFromInt64(int64_t amount, int maxDigits, ENumericSystem system);
    // The short form where it is whole or ends in .5, else the full amount.
    static std::string int64ToShortStringIfRoundedOff(int64_t amount, int maxDigits, ENumericSystem system);

    static int getNumberOfDigits(int64_t value);
    // Up to the next hundred where that stays between the limits, else the value itself.
    static int64_t roundOffInt64ToDivisibleBy100(int64_t value, int64_t lower, int64_t upper);
    static bool areFloatsEqual(float a, float b, float tolerance);
    static std::string intToRomanNumberString(int value);

    // Times to text.

    // 25:01:01, or 01d:01:01:01
    static std::string intSecondsToTimerString(int64_t seconds, bool withDays);
    // 01d:01h, 01h:01m, 01m:01s
    static std::string intSecondsToTimerStringLimitingToTwoElements(int64_t seconds);
    static std::string intSecondsToTimerStringLimitingToThreeElements(int64_t seconds);
    // "12 minutes", "3 Hrs", "2 days": hours above the limit of minutes, days above the limit of hours.
    static std::string int64SecondsToMinsOrHrsOrDays(int64_t seconds, int minuteLimit, int hourLimit);

    // Formats.

    // Like printf. Takes literals only, which the compiler checks; for translated texts there is fillPlaceholders.
    static std::string string_format(const char* format, ...) __attribute__((format(printf, 1, 2)));
    // Puts the values in place of %s and %d one after the other, and % in place of %%. A placeholder without a value
    // stays, a surplus value is ignored: safe for any text.
    static std::string fillPlaceholders(const std::string& text, const std::vector<std::string>& values);

    // Texts.

    // Counted in code points. Of a long text with a byte that can begin none, nothing is left.
    static std::string truncateStringToMaxLength(const std::string& text, size_t maxLength, bool addEllipsis);
    // Line breaks and other control characters become spaces.
    static std::string toSingleLine(std::string text);
    // Code points from start on; empty when a byte of the text can begin none.
    static std::string utf8_substr(const std::string& text, size_t start, size_t count = std::string::npos);

    // With a character empty parts are kept, except behind the last delimiter.
    static std::vector<std::string>& split(const std::string& text, char delimiter, std::vector<std::string>& out);
    static std::vector<std::string> split(const std::string& text, char delimiter);
    // With a text empty parts are dropped.
    static std::vector<std::string> split(const std::string& text, const std::string& delimiter);
    static std::string join(const std::vector<std::string>& parts, const std::string& separator);

    // ASCII letters only; other bytes stay.
    static std::string capitalizeFirstCharactersOffAllWords(const std::string& text);
    static std::string toUpperCase(const std::string& text);
    static std::string toLowerCase(const std::string& text);

    // These change the text itself as well; trim only at its end.
    static std::string ltrim(std::string& text);
    static std::string rtrim(std::string& text);
    static std::string trim(std::string& text);

    static bool stringStartsWith(const std::string& text, const std::string& prefix);
    static std::string eraseLeft(const std::string& text, const std::string& prefix);
    static std::string removePrefixIfPresent(const std::string& text, const std::string& prefix);
    static std::string removeCharsFromString(const std::string& text, const char* characters);
    static std::string replaceSubstring(const std::string& text, const std::string& from, const std::string& to);
    static int numberOfOccurencesInString(const std::string& text, const std::string& part);

    // The leading run of ASCII letters and digits.
    static std::string getAlphaNumString(const std::string& text, bool allowWhiteSpace, bool allowPrintable);
    static bool isStringAppropriateName(const std::string& text);
    static bool doesStringContainNonEnglishChars(const std::string& text);
    // Whether the text needs another font than the usual ones.
    static bool doesStringContainNonStandardCharsForDisplay(const std::string& text);
    static std::string bufferToString(const char* data, int length);

    // Text to numbers. 0 where there is none.

    static int stringToInt(const std::string& text);
    static int64_t stringToInt64(const std::string& text);
    static long stringToLong(const std::string& text);
    static bool stringToBool(const std::string& text);
    // The only one that throws when there is no number.
    static float stringToFloat(const std::string& text);
    static int64_t stringWithCommasToInt64(const std::string& text);
    // 1.10.2 is 1102.
    static int appVersionToInt(const std::string& version);

    // Files and paths.

    // The whole file, or nothing when it cannot be opened.
    static std::optional<std::string> getFileData(const std::string& path);
    static void writeDataToFile(const std::string& path, std::string_view data);
    // With "." and "..".
    static std::vector<std::string> getFilesInDirectory(const std::string& path);
    static std::string getDirectoryPathFromFilePath(const std::string& path);
    static std::string getFileNameFromPath(const std::string& path);
    static std::string getFileExtension(const std::string& path);
    static std::string removeFileExtension(const std::string& path);

    // Lines of key=value, nothing trimmed. From data the value holds everything behind the first "=", from a file it
    // ends at the second.
    static std::map<std::string, std::string> loadStringMapFromData(const std::string& text);
    static std::map<std::string, std::string> loadStringMapFromFile(const std::string& path);

    // Encodings.

    static std::string url_encode(const std::string& text);
    static std::string base64_encode(std::string_view data);
    // Nothing when the length is no multiple of 4 or a byte is not of the alphabet.
    static std::optional<std::string> base64_decode(std::string_view text);

    // Chance and time.

    // Digits and letters.
    static std::string generateRandomString(int length);
    static void seedRandom();
    static uint64_t mix_for_seed(uint64_t a, uint64_t b, uint64_t c);
    static int64_t getRandomInt64WithProbability(const std::vector<int64_t>& values,
                                                 const std::vector<int64_t>& weights);
    // The device's clock, since 1970.
    static int64_t getTimeInMillis();
    static int64_t getTimeInSecs();

    // The code that stands for a user id on screen.

    static Hashids getUserIDHashFunction();
    static std::string hashUserID(int64_t userId);
    // -1 for what is no code, mistyped ones included. Small letters count as capitals.
    static int64_t decodeHashedUserID(const std::string& text);
    // Whether the text looks like a code at all.
    static bool isHashedUserIDStringValid(const std::string& text);
};
