/*
 * Checks the rules for player names at two levels: UnicodeUtil works on UTF-8 text in many
 * scripts, while UserNameUtil applies a stricter rule and returns a number that tells which check
 * failed.
 */
#include "app_core/account/UserNameUtil.h"
#include "app_core/text/UnicodeUtil.h"

#include <gtest/gtest.h>

TEST(UnicodeUtil, ValidatesNamesInAnyScript) {
    // This name sits on both limits, with 11 + 39 = 50 characters and five spaces. One more
    // character, or a sixth space as in "a b c d e f g", makes a name invalid.
    const std::string fifty = "a b c d e f" + std::string(39, 'x');
    for (const std::string& name : {std::string("Asha"), std::string("Ελένη"), std::string("Дмитрий"),
                                    std::string("नेहा"), std::string("J. de Vries"), std::string("a-b_c"), fifty})
        EXPECT_TRUE(UnicodeUtil::utf8_isValidUserName(name)) << name;
    // The last two differ: C2 85 is well-formed UTF-8 for the control character U+0085, while a
    // lone 80 is malformed.
    for (const std::string& name :
         {std::string(), fifty + "x", std::string("a b c d e f g"), std::string(" "), std::string("a\tb"),
          std::string("O'Neil"), std::string("a/b"), std::string("a\\b"), std::string("a`b"), std::string("a\"b"),
          std::string("a\xc2\x85"), std::string("a\x80")})
        EXPECT_FALSE(UnicodeUtil::utf8_isValidUserName(name)) << name;
}

TEST(UnicodeUtil, DetectsArabicAndCharactersOutsideARange) {
    EXPECT_TRUE(UnicodeUtil::utf8_hasArabicChars("x ا"));
    EXPECT_TRUE(UnicodeUtil::utf8_hasArabicChars("Ẁ"));
    EXPECT_FALSE(UnicodeUtil::utf8_hasArabicChars("\xd8\x80\xd8\x8b"));

    EXPECT_TRUE(UnicodeUtil::utf8_stringAllCharsInRange("plain é", {{0, 0xFB}}));
    // ÿ is U+00FF, just above the limit of 0xFB, while é in the line before is U+00E9.
    EXPECT_FALSE(UnicodeUtil::utf8_stringAllCharsInRange("ÿ", {{0, 0xFB}}));
    EXPECT_TRUE(UnicodeUtil::utf8_stringAllCharsInRange("", {}));
    // The range covers every code point, so this fails because the byte FF can't occur in UTF-8.
    EXPECT_FALSE(UnicodeUtil::utf8_stringAllCharsInRange("\xff", {{0, 0x10FFFF}}));
    // Conversion stops at the first malformed byte and drops the valid text after it.
    EXPECT_EQ(UnicodeUtil::utf8To32String("aé😀\xff z"), U"aé😀");
}

TEST(UserNameUtil, ReturnsTheErrorOfAnInvalidName) {
    // The limits are 3 and 15 characters, and 0 means that the name is accepted. One space inside
    // a name is allowed, two give 6. A leading dot gives 7 like a dot further on, not the 5 of a
    // leading digit.
    const std::pair<const char*, int> cases[] = {
        {"", 1},      {"ab", 1},   {"abcdefghijklmnop", 2},
        {" abc", 3},  {"1abc", 5}, {"\tabc", 5},
        {"a b c", 6}, {"a.bc", 7}, {".abc", 7},
        {"zoé", 7},   {"a bc", 0}, {"Zabc", 0},
    };
    for (const auto& [name, error] : cases)
        EXPECT_EQ(static_cast<int>(UserNameUtil::checkNameOK(name, 3, 15)), error) << name;
}
