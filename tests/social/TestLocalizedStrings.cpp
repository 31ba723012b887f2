/*
 * Checks the messages for unsuitable user names, first word for word in English and then in six
 * other languages, where each must differ from the English one.
 */
#include "Classes/social/LocalizedStrings.h"
#include "app_core/text/LocalizationManager.h"
#include "engine/testing/Testing.h"

#include <gtest/gtest.h>

TEST(LocalizedStrings, NameErrorsAreTranslated) {
    engine::testing::startTest();
    // Names may have 3 to 15 characters; the long one below has 16. A valid name gives an empty
    // text.
    const auto said = [](const char* name) {
        return LocalizedStrings::getErrorString(UserNameUtil::checkNameOK(name, 3, 15), 3, 15);
    };
    LocalizationManager& words = LocalizationManager::getInstance();
    words.setCurrentLanguageAndLoadData(ELanguage::ENGLISH);
    EXPECT_EQ(said("ab"), "Minimum 3 characters required.");
    EXPECT_EQ(said("abcdefghijklmnop"), "Maximum 15 characters supported.");
    EXPECT_EQ(said("Asha"), "");
    constexpr const char* badNames[] = {"ab", "abcdefghijklmnop", " abc", "1abc", "a b c", "zoé"};
    std::vector<std::string> english;
    // The English texts are kept because loading another language changes what said() returns.
    std::ranges::transform(badNames, std::back_inserter(english), said);
    for (const ELanguage language : {ELanguage::HINDI, ELanguage::FRENCH, ELanguage::ITALIAN, ELanguage::GERMAN,
                                     ELanguage::SPANISH, ELanguage::PORTUGUESE}) {
        words.setCurrentLanguageAndLoadData(language);
        for (size_t i = 0; i < english.size(); ++i)
            EXPECT_NE(said(badNames[i]), english[i]) << ELanguage_toString(language);
    }
}
