/*
 * Pins down the exact results of the text helpers, above all for odd input: empty texts, invalid
 * UTF-8, missing values and numbers that are too large. Functions with similar names differ in
 * such cases, so the expected values here are the rules that callers can build on. The helpers are
 * called directly and need no setup.
 */
#include "app_core/text/Utils.h"

#include <gtest/gtest.h>

using Texts = std::vector<std::string>;

TEST(Utils, FormatsTexts) {
    EXPECT_EQ(Utils::string_format("%s has %d", "Asha", 5), "Asha has 5");
    // A long result must not be cut to the size of a fixed buffer.
    EXPECT_EQ(Utils::string_format("%s", std::string(5000, 'x').c_str()), std::string(5000, 'x'));
    // The result ends at the first zero byte, although the formatted text goes on with "b".
    EXPECT_EQ(Utils::string_format("a%cb", '\0'), "a");
}

TEST(Utils, FillsPlaceholdersOfAnyText) {
    struct Case {
        const char* text;
        Texts values;
        const char* result;
    };
    // Values are used up in order, whether the placeholder is %s or %d. "%%" becomes one percent
    // sign and takes no value, a placeholder without a value stays, and surplus values are
    // dropped. Inserted text isn't searched again, so the value "%s" can't take another value.
    const Case cases[] = {
        {"%s has %d chips", {"Asha", "500"}, "Asha has 500 chips"},
        {"%d%% of %s", {"50", "100"}, "50% of 100"},
        {"%s and %s", {"one"}, "one and %s"},
        {"nothing", {"surplus"}, "nothing"},
        {"%n %x %", {"a"}, "%n %x %"},
        {"%s", {"%s"}, "%s"},
    };
    for (const Case& c : cases)
        EXPECT_EQ(Utils::fillPlaceholders(c.text, c.values), c.result) << c.text;
}

TEST(Utils, CutsTextsByCodePoints) {
    // The dots come on top of the maximum: 15 characters are kept and the result has 18.
    EXPECT_EQ(Utils::truncateStringToMaxLength("abcdefghijklmnopqrst", 15, true), "abcdefghijklmno...");
    EXPECT_EQ(Utils::truncateStringToMaxLength("abcdefghijklmnopqrst", 15, false), "abcdefghijklmno");
    // These 8 letters take 24 bytes, so counting bytes would cut them at 15.
    EXPECT_EQ(Utils::truncateStringToMaxLength("अआइईउऊऋए", 15, true), "अआइईउऊऋए");
    EXPECT_EQ(Utils::truncateStringToMaxLength("अआइईउऊऋए", 2, true), "अआ...");
    // A text within the limit is returned as it is, even with an invalid byte.
    EXPECT_EQ(Utils::truncateStringToMaxLength("ab\xff", 3, true), "ab\xff");
    EXPECT_EQ(Utils::truncateStringToMaxLength("abcdefghijklmnopqrst\xff", 15, true), "...")
        << "invalid UTF-8 can't be cut";

    EXPECT_EQ(Utils::utf8_substr("héllo", 1, 3), "éll");
    EXPECT_EQ(Utils::utf8_substr("héllo", 1), "éllo");
    EXPECT_EQ(Utils::utf8_substr("héllo", 5, 1), "");
    EXPECT_EQ(Utils::utf8_substr("héllo", 1, 0), "");
    // An invalid byte anywhere gives an empty result, even behind the wanted part. An unfinished
    // sequence at the end, as in the next check, counts as one character instead.
    EXPECT_EQ(Utils::utf8_substr("hello\xff", 0, 2), "");
    EXPECT_EQ(Utils::utf8_substr("h\xe0\xa4", 1, 1), "\xe0\xa4");
}

TEST(Utils, SplitsAndJoins) {
    // With a single character as the delimiter, empty parts in the middle are kept, but nothing is
    // added after the last delimiter. With a string, empty parts are dropped.
    EXPECT_EQ(Utils::split("a,,b,", ','), (Texts{"a", "", "b"}));
    EXPECT_EQ(Utils::split(",", ','), Texts{""});
    EXPECT_EQ(Utils::split("", ','), Texts{});
    EXPECT_EQ(Utils::split("a,,b", ","), (Texts{"a", "b"}));
    // Characters of the delimiter are skipped at the start of a part, but only the whole delimiter ends it.
    EXPECT_EQ(Utils::split("--a-b--c--", "--"), (Texts{"a-b", "c"}));
    EXPECT_EQ(Utils::join({"a", "b", "c"}, ", "), "a, b, c");
    EXPECT_EQ(Utils::join({}, ", "), "");
}

TEST(Utils, ChangesTexts) {
    // A letter after a digit also starts a word, hence "3Rd". The other letters keep their case.
    EXPECT_EQ(Utils::capitalizeFirstCharactersOffAllWords("two words, 3rd mIx\tx"), "Two Words, 3Rd MIx\tX");
    EXPECT_EQ(Utils::toUpperCase("aZ é"), "AZ é");
    EXPECT_EQ(Utils::toLowerCase("aZ É"), "az É");

    std::string text = " \tname\r\n";
    // The argument itself loses only the whitespace at its end; the returned text is trimmed on
    // both sides. That is why ltrim still finds something to remove below.
    EXPECT_EQ(Utils::trim(text), "name");
    EXPECT_EQ(text, " \tname");
    EXPECT_EQ(Utils::ltrim(text), "name");
    std::string blank = "  ";
    EXPECT_EQ(Utils::trim(blank), "");

    EXPECT_EQ(Utils::eraseLeft("prefix_name", "prefix_"), "name");
    EXPECT_EQ(Utils::removePrefixIfPresent("name", "prefix_"), "name");
    EXPECT_EQ(Utils::removeCharsFromString("1,234.5", ",."), "12345");
    // The search goes on behind the inserted text, or "XX" would be replaced again without end.
    EXPECT_EQ(Utils::replaceSubstring("aXbXc", "X", "XX"), "aXXbXXc");
    EXPECT_EQ(Utils::replaceSubstring("USERID-USERID", "USERID", "42"), "42-42");
    // Matches don't overlap: "aaaa" contains "aa" twice, not three times.
    EXPECT_EQ(Utils::numberOfOccurencesInString("aaaa", "aa"), 2);
    // The result ends at the first character that isn't allowed. The first flag allows spaces, the
    // second hyphens.
    EXPECT_EQ(Utils::getAlphaNumString("ab 1-c", false, false), "ab");
    EXPECT_EQ(Utils::getAlphaNumString("ab 1-c", true, false), "ab 1");
    EXPECT_EQ(Utils::getAlphaNumString("ab1-c d", false, true), "ab1-c");
    EXPECT_EQ(Utils::bufferToString("\x01\xff", 2), "1-1");
}

TEST(Utils, ChecksNamesAndCharacters) {
    for (const char* name : {"Asha Rao", "J. Rao"})
        EXPECT_TRUE(Utils::isStringAppropriateName(name)) << name;
    for (const char* name : {"", "a b c", ".name", " name", "a.b."})
        EXPECT_FALSE(Utils::isStringAppropriateName(name)) << name;

    // The two checks differ for "Über": it isn't English but can be displayed. A semicolon fails
    // both, although it is ASCII.
    struct Case {
        const char* text;
        bool isNonEnglish;
        bool isNonStandard;
    };
    const Case cases[] = {
        {"", false, false},    {"Hello, 5 > 4 @home!", false, false}, {"a;b", true, true},
        {"Über", true, false}, {"50 \xe2\x82\xac", true, true},       {"नमस्ते", true, true},
    };
    for (const Case& c : cases) {
        EXPECT_EQ(Utils::doesStringContainNonEnglishChars(c.text), c.isNonEnglish) << c.text;
        EXPECT_EQ(Utils::doesStringContainNonStandardCharsForDisplay(c.text), c.isNonStandard) << c.text;
    }
}

TEST(Utils, ReadsNumbers) {
    // Reading skips leading spaces and stops at the first character that isn't a digit. Numbers
    // that are too large become the maximum.
    EXPECT_EQ(Utils::stringToInt(" 12abc"), 12);
    EXPECT_EQ(Utils::stringToInt("abc"), 0);
    EXPECT_EQ(Utils::stringToInt("99999999999"), std::numeric_limits<int>::max());
    EXPECT_EQ(Utils::stringToInt64("9223372036854775807"), std::numeric_limits<int64_t>::max());
    EXPECT_EQ(Utils::stringWithCommasToInt64("1,234,567"), 1'234'567);
    EXPECT_TRUE(Utils::stringToBool("true"));
    EXPECT_FALSE(Utils::stringToBool("True"));
    EXPECT_FLOAT_EQ(Utils::stringToFloat("1.5"), 1.5f);
    // Unlike stringToInt, which returns 0, this throws if there is no number.
    EXPECT_THROW(Utils::stringToFloat("x"), std::invalid_argument);
    // The parts are joined without the dots, so 2.3.10 becomes 2310.
    EXPECT_EQ(Utils::appVersionToInt("1.2.3"), 123);
    EXPECT_EQ(Utils::appVersionToInt("2.3.10"), 2310);
}
