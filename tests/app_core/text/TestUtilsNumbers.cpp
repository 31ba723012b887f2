/*
 * Checks how amounts, digits and times are written for players. Amounts are either grouped in full
 * or shortened with a unit, in the international system or the Indian one, and the language set in
 * AmountWords decides on separators and unit words. That language is shared by the tests in this
 * process, so a test that changes it has to leave English behind.
 */
#include "app_core/text/AmountWords.h"
#include "app_core/text/Utils.h"

#include <gtest/gtest.h>

using enum ENumericSystem;

TEST(UtilsNumbers, ShortensAmounts) {
    struct Case {
        int64_t amount;
        // Amounts with at most this many digits are written in full. 999 stays whole even with a
        // limit of 2, as there is no unit below a thousand.
        int maxDigits;
        ENumericSystem system;
        const char* text;
    };
    // Some of the last digits depend on single precision: 2,100,000 becomes 2M.
    const Case cases[] = {
        {0, 5, INTERNATIONAL, "0"},
        {999, 2, INTERNATIONAL, "999"},
        {99'999, 5, INTERNATIONAL, "99,999"},
        {100'000, 5, INTERNATIONAL, "100K"},
        {999'999, 5, INTERNATIONAL, "999.9K"},
        {1'000'000, 5, INTERNATIONAL, "1M"},
        {1'999'999, 5, INTERNATIONAL, "1.9M"},
        {2'100'000, 5, INTERNATIONAL, "2M"},
        {2'500'000, 5, INTERNATIONAL, "2.5M"},
        {4'100'000, 5, INTERNATIONAL, "4M"},
        {8'100'000, 5, INTERNATIONAL, "8.1M"},
        {999'999'999, 5, INTERNATIONAL, "1000M"},
        {1'000'000'000'000'000'000, 5, INTERNATIONAL, "1QT"},
        {std::numeric_limits<int64_t>::max(), 5, INTERNATIONAL, "9.2QT"},
        {-123'456, 5, INTERNATIONAL, "-123,456"},
        {100'000, 5, INDIAN, "1 Lakh"},
        {2'500'000, 5, INDIAN, "25 Lakh"},
        {1'234'567, 5, INDIAN, "12.3 Lakh"},
        {12'345'678, 5, INDIAN, "1.2 Cr"},
        {999'999'999, 5, INDIAN, "100 Cr"},
        {10'000'000'000, 5, INDIAN, "10 Arab"},
        {1'000'000'000'000, 5, INDIAN, "10 Khrb"},
        {1'000'000'000'000'000, 5, INDIAN, "100 Neel"},
        {987'654'321, 9, INDIAN, "987,654,321"},
    };
    // The single decimal is cut, not rounded: 999,999 gives 999.9K and 1,234,567 gives 12.3 Lakh.
    // 999,999,999 still becomes 1000M, because a float can't hold it and stores 1,000,000,000.
    // Negative amounts are written in full.
    for (const Case& c : cases)
        EXPECT_EQ(Utils::getShortStringFromInt64(c.amount, c.maxDigits, c.system), c.text) << c.amount;

    // The parts are the text, the scaled number, the size of the unit and its word with the space
    // before it. An amount that isn't shortened has 0, -1 and an empty word there.
    EXPECT_EQ(Utils::getShortStringTupleFromInt64(2'500'000, 5, INDIAN),
              Utils::ShortAmount("25 Lakh", 25.0f, 100'000, " Lakh"));
    EXPECT_EQ(Utils::getShortStringTupleFromInt64(99'999, 5, INDIAN), Utils::ShortAmount("99,999", 0.0f, -1, ""));
}

TEST(UtilsNumbers, WritesAmountsInTheStyleOfTheLanguage) {
    struct Case {
        ELanguage language;
        ENumericSystem system;
        const char* whole;
        const char* brief;
    };
    // English has to stay last, since the other tests expect its commas and points. The amount
    // shows both effects: 25.6 fits one decimal in lakhs, while 2.56 million is cut to 2.5. Hindi
    // with the international system keeps the "M".
    const Case cases[] = {
        {ELanguage::HINDI, INDIAN, "25,60,000", "25.6 लाख"},
        {ELanguage::HINDI, INTERNATIONAL, "2,560,000", "2.5M"},
        {ELanguage::GERMAN, INTERNATIONAL, "2.560.000", "2,5M"},
        {ELanguage::FRENCH, INTERNATIONAL, "2\u00a0560\u00a0000", "2,5M"},
        {ELanguage::ENGLISH, INTERNATIONAL, "2,560,000", "2.5M"},
    };
    for (const Case& c : cases) {
        AmountWords::setLanguage(c.language);
        EXPECT_EQ(Utils::int64ToCommaFormattedV2(2'560'000, c.system), c.whole);
        EXPECT_EQ(Utils::getShortStringFromInt64(2'560'000, 5, c.system), c.brief);
    }
}

TEST(UtilsNumbers, ShortensOnlyIfTheResultIsExact) {
    struct Case {
        int64_t amount;
        ENumericSystem system;
        const char* text;
    };
    // The unit decides whether an amount is exact: 1,200,000 is a whole 12 Lakh, but as millions
    // it would be 1.2, which has no exact binary form, unlike 2.5. Amounts that can't be shortened
    // are grouped in full.
    const Case cases[] = {
        {5'000'000, INTERNATIONAL, "5M"},
        {2'500'000, INTERNATIONAL, "2.5M"},
        {1'200'000, INTERNATIONAL, "1,200,000"},
        {1'234'567, INTERNATIONAL, "1,234,567"},
        {1'200'000, INDIAN, "12 Lakh"},
        {1'234'567, INDIAN, "12,34,567"},
        {99'999, INDIAN, "99,999"},
    };
    for (const Case& c : cases)
        EXPECT_EQ(Utils::int64ToShortStringIfRoundedOff(c.amount, 5, c.system), c.text) << c.amount;
}

TEST(UtilsNumbers, GroupsDigits) {
    struct Case {
        int64_t amount;
        const char* international;
        const char* indian;
    };
    // The Indian system groups the last three digits and then pairs. The sign doesn't count as a
    // digit, so -100,000 gets no comma after it. The smallest int64_t is included because its
    // positive counterpart doesn't fit in the type.
    const Case cases[] = {
        {0, "0", "0"},
        {999, "999", "999"},
        {1000, "1,000", "1,000"},
        {100'000, "100,000", "1,00,000"},
        {-100'000, "-100,000", "-1,00,000"},
        {12'345'678, "12,345,678", "1,23,45,678"},
        {std::numeric_limits<int64_t>::min(), "-9,223,372,036,854,775,808", "-92,23,37,20,36,85,47,75,808"},
    };
    for (const Case& c : cases) {
        EXPECT_EQ(Utils::int64ToCommaFormattedV2(c.amount, INTERNATIONAL), c.international);
        EXPECT_EQ(Utils::int64ToCommaFormatted(c.amount), c.international);
        EXPECT_EQ(Utils::int64ToCommaFormattedV2(c.amount, INDIAN), c.indian);
    }
}

TEST(UtilsNumbers, RoundsAmountsAndCountsDigits) {
    // Amounts are rounded up to the next hundred, but only if the result stays below the last
    // argument: with 1300 as the limit, 1234 is returned unchanged. A multiple of 100 stays as it
    // is.
    EXPECT_EQ(Utils::roundOffInt64ToDivisibleBy100(1234, 0, 10000), 1300);
    EXPECT_EQ(Utils::roundOffInt64ToDivisibleBy100(1234, 0, 1300), 1234);
    EXPECT_EQ(Utils::roundOffInt64ToDivisibleBy100(1200, 1200, 5000), 1200);
    EXPECT_EQ(Utils::roundOffChips(500, 0, 10000), 500);
    EXPECT_EQ(Utils::roundOffChips(501, 0, 10000), 600);

    EXPECT_EQ(Utils::getNumberOfDigits(0), 1);
    // Negative numbers count as one digit, whatever their length.
    EXPECT_EQ(Utils::getNumberOfDigits(-1234), 1);
    EXPECT_EQ(Utils::getNumberOfDigits(1'000'000), 7);

    EXPECT_EQ(Utils::intToRomanNumberString(1994), "MCMXCIV");
    EXPECT_EQ(Utils::intToRomanNumberString(3999), "MMMCMXCIX");
    // Roman numerals have no zero, so the result is empty.
    EXPECT_EQ(Utils::intToRomanNumberString(0), "");

    EXPECT_EQ(Utils::floatToString(3.14159f), "3.14");
    EXPECT_EQ(Utils::floatToString(12.5f), "12.50");
}

TEST(UtilsNumbers, WritesTimes) {
    struct Case {
        int64_t seconds;
        const char* withDays;
        const char* withoutDays;
        const char* twoElements;
        const char* threeElements;
        const char* words;
    };
    // 90,061 seconds are 1 day, 1 hour, 1 minute and 1 second. The limited forms start with the
    // largest unit and drop the rest without rounding; below an hour both show minutes and
    // seconds. A zero between units is kept, as in "01d:00h".
    const Case cases[] = {
        {59, "00:00:59", "00:00:59", "00m:59s", "00m:59s", "0 minute"},
        {61, "00:01:01", "00:01:01", "01m:01s", "01m:01s", "1 minute"},
        {120, "00:02:00", "00:02:00", "02m:00s", "02m:00s", "2 minutes"},
        {3661, "01:01:01", "01:01:01", "01h:01m", "01h:01m:01s", "1 Hr"},
        {7200, "02:00:00", "02:00:00", "02h:00m", "02h:00m:00s", "2 Hrs"},
        {90'061, "01d:01:01:01", "25:01:01", "01d:01h", "01d:01h:01m", "25 Hrs"},
        {86'430, "01d:00:00:30", "24:00:30", "01d:00h", "01d:00h:00m", "24 Hrs"},
        {172'800, "02d:00:00:00", "48:00:00", "02d:00h", "02d:00h:00m", "2 days"},
    };
    for (const Case& c : cases) {
        EXPECT_EQ(Utils::intSecondsToTimerString(c.seconds, true), c.withDays);
        EXPECT_EQ(Utils::intSecondsToTimerString(c.seconds, false), c.withoutDays);
        EXPECT_EQ(Utils::intSecondsToTimerStringLimitingToTwoElements(c.seconds), c.twoElements);
        EXPECT_EQ(Utils::intSecondsToTimerStringLimitingToThreeElements(c.seconds), c.threeElements);
        // The limits are the largest number of minutes and of hours before the next unit is used.
        // 25 hours are within 47 and stay hours, whereas 48 become 2 days.
        EXPECT_EQ(Utils::int64SecondsToMinsOrHrsOrDays(c.seconds, 59, 47), c.words);
    }
    // With a limit of 10 hours, 24 hours already count as a day.
    EXPECT_EQ(Utils::int64SecondsToMinsOrHrsOrDays(86'400, 59, 10), "1 day");
}
