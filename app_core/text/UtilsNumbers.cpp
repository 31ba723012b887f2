/*
 * Turns numbers and durations into the texts that players see, and rounds amounts of chips.
 * Amounts either go through inGroups(), which separates their digits, or are divided and given a
 * suffix from one of two tables, chosen by the numeric system. The separators and the Hindi
 * suffixes depend on the player's language, the only state here, which AmountWords::setLanguage()
 * changes. The timer texts share partsOf() and differ in the units they show.
 */
#include "app_core/settings/AppConfig.h"
#include "app_core/text/AmountWords.h"
#include "app_core/text/Utils.h"

#include <fmt/format.h>

namespace {

// One row of a suffix table. The rows must be in ascending order, since shortFormOf() takes the
// first one that fits.
struct ShortForm {
    // The highest amount that is shortened with this suffix.
    int64_t upTo;
    int64_t divisor;
    std::string_view suffix;
    // The Hindi suffix, if it differs.
    std::string_view hindi = suffix;
};

// Atomic, so that one thread can change the language while others format numbers.
std::atomic<ELanguage> playersLanguage = ELanguage::ENGLISH;

struct Separators {
    // Texts rather than single characters, since the French separator takes two bytes in UTF-8.
    std::string_view groups;
    std::string_view decimals;
};

Separators separators() {
    switch (playersLanguage.load()) {
    case ELanguage::FRENCH:
        // Groups of digits are separated by a non-breaking space.
        return {"\u00a0", ","};
    case ELanguage::GERMAN:
    case ELanguage::ITALIAN:
    case ELanguage::PORTUGUESE:
    case ELanguage::SPANISH:
        return {".", ","};
    default:
        return {",", "."};
    }
}

constexpr int64_t unlimited = std::numeric_limits<int64_t>::max();

constexpr ShortForm internationalForms[] = {
    {999'999, 1'000, "K"},
    {999'999'999, 1'000'000, "M"},
    {999'999'999'999, 1'000'000'000, "B"},
    {999'999'999'999'999, 1'000'000'000'000, "T"},
    {999'999'999'999'999'999, 1'000'000'000'000'000, "Q"},
    {unlimited, 1'000'000'000'000'000'000, "QT"},
};

// The suffixes start with a space, which the international ones don't have. 2,500,000 is above the
// first limit but not the second, so it's divided by 100,000 and becomes "25 Lakh".
constexpr ShortForm indianForms[] = {
    {99'999, 1'000, " K", " हज़ार"},
    {9'999'999, 100'000, " Lakh", " लाख"},
    {9'999'999'999, 10'000'000, " Cr", " करोड़"},
    {99'999'999'999, 1'000'000'000, " Arab", " अरब"},
    {9'999'999'999'999, 100'000'000'000, " Khrb", " खरब"},
    {unlimited, 10'000'000'000'000, " Neel", " नील"},
};

const ShortForm& shortFormOf(int64_t amount, ENumericSystem system) {
    const std::span<const ShortForm> forms =
        system == ENumericSystem::INDIAN ? std::span<const ShortForm>(indianForms) : internationalForms;
    // The last row of both tables is unlimited, so a row is always found. The reference stays
    // valid, since the tables are constants that outlive the call.
    return *std::ranges::find_if(forms, [&](const ShortForm& form) { return amount <= form.upTo; });
}

// Separates the last three digits and then each further group. Handles a minus sign.
std::string inGroups(int64_t value, size_t groupSize) {
    // Read once, so that a change of language can't mix two separators in one number.
    const std::string_view separator = separators().groups;
    std::string text = std::to_string(value);
    const size_t firstDigit = value < 0 ? 1 : 0;
    // Works from the right, so an inserted separator doesn't move the digits still to be split.
    // With a groupSize of 2, 1234567 becomes 1234,567 and then 12,34,567. The strict comparison
    // prevents a separator before the first digit or right after the minus sign.
    for (size_t from = text.size(), group = 3; from > firstDigit + group; group = groupSize) {
        from -= group;
        text.insert(from, separator);
    }
    return text;
}

constexpr int64_t minute = 60;
constexpr int64_t hour = 60 * minute;
constexpr int64_t day = 24 * hour;

struct TimeParts {
    int64_t days;
    int64_t hours;
    int64_t minutes;
    int64_t seconds;
};

// Each part is what the larger units leave over: 90,061 seconds are 1 day, 1 hour, 1 minute and 1
// second.
TimeParts partsOf(int64_t seconds) {
    return {seconds / day, seconds % day / hour, seconds / minute % 60, seconds % 60};
}

} // namespace

// Defined here because the language is kept in this file. Texts that were already created don't
// change.
void AmountWords::setLanguage(ELanguage language) {
    playersLanguage = language;
}

std::string Utils::intToString(int value) {
    return std::to_string(value);
}

std::string Utils::longToString(long value) {
    return std::to_string(value);
}

std::string Utils::int64ToString(int64_t value) {
    return std::to_string(value);
}

std::string Utils::uint64ToString(uint64_t value) {
    return std::to_string(value);
}

std::string Utils::floatToString(float value) {
    // fmt writes a point here whatever the player's language is.
    return fmt::format("{:.2f}", value);
}

std::string Utils::intToCommaFormatted(int value) {
    return inGroups(value, 3);
}

std::string Utils::int64ToCommaFormatted(int64_t value) {
    return inGroups(value, 3);
}

std::string Utils::int64ToCommaFormattedV2(int64_t amount, ENumericSystem system) {
    return inGroups(amount, system == ENumericSystem::INDIAN ? 2 : 3);
}

Utils::ShortAmount Utils::getShortStringTupleFromInt64(int64_t amount, int maxDigits, ENumericSystem system) {
    // Negative amounts count as one digit, so they're returned in full if maxDigits is at least 1.
    if (getNumberOfDigits(amount) <= maxDigits)
        return {int64ToCommaFormatted(amount), 0.0f, -1, ""};
    // Reached if maxDigits is below 3. The smallest divisor is 1,000, so shortening would turn 500
    // into 0.5K.
    if (amount <= 999)
        return {intToString(static_cast<int>(amount)), 0.0f, -1, ""};

    // Calculated in single precision, which affects what players see: 2,100,000 becomes 2M.
    const ShortForm& form = shortFormOf(amount, system);
    const auto quotient = static_cast<float>(static_cast<double>(amount) / static_cast<double>(form.divisor));
    // Cuts off after the first decimal place instead of rounding, so 2,590,000 gives 2.5M, and
    // 999,999 gives 999.9K rather than 1000K.
    const float shown = std::floor(quotient * 10.0f) / 10.0f;
    // As a float, 2.1 is slightly too small, so its fraction is below 0.1 and the decimal place is
    // dropped. 1.1 is slightly too large, so 1,100,000 keeps it and gives 1.1M.
    const double fraction = shown - std::trunc(shown);
    const std::string suffix(playersLanguage == ELanguage::HINDI ? form.hindi : form.suffix);
    std::string text = fmt::format("{:.{}f}", shown, fraction < 0.1 ? 0 : 1);
    if (const size_t point = text.find('.'); point != std::string::npos)
        text.replace(point, 1, separators().decimals);
    return {text + suffix, shown, form.divisor, suffix};
}

std::string Utils::getShortStringFromInt64(int64_t amount, int maxDigits, ENumericSystem system) {
    return std::get<0>(getShortStringTupleFromInt64(amount, maxDigits, system));
}

std::string shortAmount(int64_t amount, int maxDigits) {
    return Utils::getShortStringFromInt64(amount, maxDigits, AppConfig::Ins().numericSystem);
}

std::string Utils::int64ToShortStringIfRoundedOff(int64_t amount, int maxDigits, ENumericSystem system) {
    // The check sees the number after the cut, so 2,540,000 also gives 2.5M. For an amount that
    // wasn't shortened, shown is 0, there is no remainder, and its full text is returned.
    const auto [text, shown, divisor, suffix] = getShortStringTupleFromInt64(amount, maxDigits, system);
    // In single precision, only .0 and .5 are exact. Any other tenth leaves a remainder, and the full amount is
    // returned.
    const double tenths = static_cast<double>(shown - std::trunc(shown)) * 10;
    const double rest = tenths - std::trunc(tenths);
    return rest > static_cast<double>(1e-9f) ? int64ToCommaFormattedV2(amount, system) : text;
}

int Utils::getNumberOfDigits(int64_t value) {
    int digits = 1;
    // The loop doesn't run for 0 or negative numbers, so they count as one digit.
    for (; value >= 10; value /= 10)
        ++digits;
    return digits;
}

int64_t Utils::roundOffInt64ToDivisibleBy100(int64_t value, int64_t lower, int64_t upper) {
    // 1,234 gives 1,300, while 1,200 stays as it is.
    const int64_t rounded = (value + 99) / 100 * 100;
    // Matters for negative values, since the division rounds towards zero: -250 would become -100,
    // which is too far away, so -250 is kept.
    const bool isNear = rounded < value + 101 && rounded > value - 101;
    // Both limits are exclusive. With an upper limit of 1,300, 1,234 is returned unchanged.
    return isNear && rounded > lower && rounded < upper ? rounded : value;
}

int64_t Utils::roundOffChips(int64_t chips, int64_t lower, int64_t upper) {
    // 500 stays, but 501 can become 600. The upper bound also keeps the addition in the rounding
    // far from an overflow.
    const bool isRounded = chips >= 501 && chips <= 999'999'999'999'999;
    return isRounded ? roundOffInt64ToDivisibleBy100(chips, lower, upper) : chips;
}

bool Utils::areFloatsEqual(float a, float b, float tolerance) {
    // The comparison is strict, so with a tolerance of 0 even identical numbers count as
    // different.
    return std::abs(a - b) < tolerance;
}

std::string Utils::intToRomanNumberString(int value) {
    static constexpr std::pair<uint32_t, std::string_view> numerals[] = {
        {1000, "M"}, {900, "CM"}, {500, "D"}, {400, "CD"}, {100, "C"}, {90, "XC"}, {50, "L"},
        {40, "XL"},  {10, "X"},   {9, "IX"},  {5, "V"},    {4, "IV"},  {1, "I"},
    };
    std::string text;
    auto rest = static_cast<uint32_t>(value);
    // Going from large to small and including pairs such as CM and IV, repeated subtraction is
    // enough: 1994 gives M, CM, XC and IV. 0 gives an empty text.
    for (const auto& [worth, numeral] : numerals)
        for (; rest >= worth; rest -= worth)
            text += numeral;
    return text;
}

std::string Utils::intSecondsToTimerString(int64_t seconds, bool withDays) {
    const TimeParts parts = partsOf(seconds);
    if (withDays && seconds >= day)
        return fmt::format("{:02}d:{:02}:{:02}:{:02}", parts.days, parts.hours, parts.minutes, parts.seconds);
    // Uses all hours instead of parts.hours, which would lose the full days. Two digits are only
    // the minimum, so 100 hours are shown as 100.
    return fmt::format("{:02}:{:02}:{:02}", seconds / hour, parts.minutes, parts.seconds);
}

std::string Utils::intSecondsToTimerStringLimitingToTwoElements(int64_t seconds) {
    const TimeParts parts = partsOf(seconds);
    if (seconds >= day)
        return fmt::format("{:02}d:{:02}h", parts.days, parts.hours);
    if (seconds >= hour)
        return fmt::format("{:02}h:{:02}m", parts.hours, parts.minutes);
    // Minutes are shown even if they are 0, so 59 seconds give 00m:59s.
    return fmt::format("{:02}m:{:02}s", parts.minutes, parts.seconds);
}

std::string Utils::intSecondsToTimerStringLimitingToThreeElements(int64_t seconds) {
    const TimeParts parts = partsOf(seconds);
    if (seconds >= day)
        return fmt::format("{:02}d:{:02}h:{:02}m", parts.days, parts.hours, parts.minutes);
    if (seconds >= hour)
        return fmt::format("{:02}h:{:02}m:{:02}s", parts.hours, parts.minutes, parts.seconds);
    return fmt::format("{:02}m:{:02}s", parts.minutes, parts.seconds);
}

std::string Utils::int64SecondsToMinsOrHrsOrDays(int64_t seconds, int minuteLimit, int hourLimit) {
    // Compares whole hours, so with a limit of 48, 48 hours and 59 minutes still count as hours. A
    // limit of at least 23 ensures that the number of days isn't 0.
    if (seconds / hour > hourLimit)
        return int64ToString(seconds / day) + (seconds >= 2 * day ? " days" : " day");
    // With a limit of 90, 5,400 seconds give "90 minutes" and 5,460 give "1 Hr". The plural starts
    // at two full units, which matches the rounded-down number.
    if (seconds / minute > minuteLimit)
        return int64ToString(seconds / hour) + (seconds >= 2 * hour ? " Hrs" : " Hr");
    return int64ToString(seconds / minute) + (seconds >= 2 * minute ? " minutes" : " minute");
}
