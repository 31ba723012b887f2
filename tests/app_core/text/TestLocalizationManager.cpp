/*
 * Runs the localization manager against the packaged translations, fonts and pictures, and against
 * small files written by a test. A test loads a language into the shared manager, then looks up
 * phrases, ordinals or pictures, or lets the manager rewrite a tree of widgets. Lookups without a
 * match give back what was asked, and texts whose characters a font lacks get another font.
 */
#include "app_core/settings/AppConfig.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/LocalizedPicture.h"
#include "engine/core/Json.h"
#include "engine/drawing/Label.h"
#include "engine/files/Files.h"
#include "engine/testing/Testing.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"

#include <gtest/gtest.h>

using engine::RefPtr;

namespace {

constexpr const char* hindiFont = "csd_resources/fonts/NotoSans-Regular-hindi.ttf";
constexpr const char* roboto = "csd_resources/fonts/Roboto-Bold.ttf";
constexpr const char* oswald = "csd_resources/fonts/Oswald-Medium.ttf";

class Localization : public testing::Test {
protected:
    Localization() { engine::testing::startTest(); }
    // The manager is a single shared instance, so tests that depend on a language load it
    // themselves instead of relying on the test before.
    LocalizationManager& manager() { return LocalizationManager::getInstance(); }
};

} // namespace

TEST_F(Localization, WritesOrdinalsInEachLanguage) {
    // In English, 13 and 112 take "th" although they end in 3 and 2, while 21 follows its last
    // digit. In Hindi, 4 has a word of its own and 18 is a number with an ending.
    const std::tuple<ELanguage, int, const char*> cases[] = {
        {ELanguage::ENGLISH, 2, "2nd"},   {ELanguage::ENGLISH, 13, "13th"},   {ELanguage::ENGLISH, 20, "20th"},
        {ELanguage::ENGLISH, 21, "21st"}, {ELanguage::ENGLISH, 112, "112th"}, {ELanguage::GERMAN, 2, "2."},
        {ELanguage::GERMAN, 21, "21."},   {ELanguage::HINDI, 4, "चौथा"},      {ELanguage::HINDI, 18, "18वाँ"}};
    for (const auto& [language, number, ordinal] : cases) {
        manager().setCurrentLanguageAndLoadData(language);
        EXPECT_EQ(manager().getOrdinal(number), ordinal);
    }
}

TEST_F(Localization, TranslatesAScreen) {
    struct Case {
        ELanguage language;
        const char* close;
        const char* closeFont;
        // In Hindi the title of a button gets the Hindi font, but a text widget gets an empty font
        // name.
        const char* textFont;
    };
    const Case cases[] = {
        {ELanguage::ENGLISH, "Close", roboto, oswald},
        {ELanguage::GERMAN, "Schließen", roboto, oswald},
        {ELanguage::HINDI, "बंद करें", hindiFont, ""},
    };
    // Translation overwrites the strings and fonts of the widgets, so each language needs a newly
    // built screen.
    for (const Case& c : cases) {
        const auto screen = engine::ScrollView::create();
        const auto button = engine::Button::create();
        button->setTitle("Close");
        button->setTitleFont(roboto);
        const auto insideButton = engine::Text::create("Close", oswald, 20);
        button->addChild(insideButton);
        const auto text = engine::Text::create("Close", oswald, 20);
        // A child of a text widget keeps its English string, whereas the child of a button above
        // is translated.
        const auto insideText = engine::Text::create("Close", oswald, 20);
        text->addChild(insideText);
        // Labels are never translated here, but their font may change: the Hindi name below loses
        // Roboto in German and Hindi and keeps it in English.
        const auto label = engine::Label::create("Close", roboto, 20);
        const auto name = engine::Label::create("नेहा", roboto, 20);
        const auto playersName = engine::Text::create("Close", oswald, 20);
        // This node name exempts a text from translation, so that a player who is called "Close"
        // keeps that name.
        playersName->setName("name_label");
        for (const RefPtr<engine::Node>& node :
             std::vector<RefPtr<engine::Node>>{button, text, label, name, playersName})
            screen->addChild(node);

        manager().setCurrentLanguageAndLoadData(c.language);
        manager().translateNodeRecursive(screen);
        EXPECT_EQ(button->title(), c.close);
        EXPECT_EQ(button->titleFont(), c.closeFont);
        EXPECT_EQ(insideButton->string(), c.close);
        EXPECT_EQ(text->string(), c.close);
        EXPECT_EQ(text->font(), c.textFont);
        EXPECT_EQ(insideText->string(), "Close");
        EXPECT_EQ(label->string(), "Close");
        EXPECT_EQ(playersName->string(), "Close");
        EXPECT_EQ(name->font(), c.language == ELanguage::ENGLISH ? roboto : "");
    }
    // A null node is accepted and ignored.
    manager().translateNodeRecursive(nullptr);
}

TEST_F(Localization, FindsTheEnglishTextOfATranslation) {
    manager().setCurrentLanguageAndLoadData(ELanguage::GERMAN);
    // The inverse table is loaded separately from the current language. It covers several
    // languages at once: with German set, Hindi and French texts are still traced back to English.
    manager().loadInverseTranslations();
    EXPECT_EQ(manager().getInverseTranslationFor("बंद करें"), "Close");
    EXPECT_EQ(manager().getInverseTranslationFor("Fermer"), "Close");
    EXPECT_EQ(manager().getInverseTranslationFor("unknown"), "unknown");
    EXPECT_EQ(manager().getTranslationFor("Close"), "Schließen");
    EXPECT_EQ(manager().getTranslationFor("unknown"), "unknown");
}

TEST_F(Localization, HasOneTranslationForEachPhrase) {
    const std::string folder = engine::files::packagePath() + "translations/";
    // The file in which each phrase was found, by language and phrase.
    std::map<std::pair<std::string, std::string>, std::string> places;
    for (const std::string& name : engine::files::list(folder)) {
        rapidjson::Document document;
        document.Parse(engine::files::readText(folder + name));
        // This has to stop the test, because GetObject below requires an object.
        ASSERT_TRUE(document.IsObject()) << name;
        for (const auto& member : document.GetObject()) {
            const std::string phrase = member.name.GetString();
            // The language is the file name up to the first "+" or ".", so "french.json" and
            // "french+block.json" both count as "french". If the phrase is already there, emplace
            // keeps the old entry, and place->second names the file that had it first.
            const auto [place, isNew] =
                places.emplace(std::pair(name.substr(0, name.find_first_of("+.")), phrase), name);
            EXPECT_TRUE(isNew) << phrase << " is in " << place->second << " and in " << name;
        }
    }
    // Without this the test would also pass if the folder were empty or not found.
    EXPECT_GT(places.size(), 1000U);
}

TEST_F(Localization, UsesPicturesWithTranslatedWords) {
    const std::string tags = "csd_resources/ui/betaction_tags/";
    const std::tuple<ELanguage, const char*, const char*> cases[] = {
        {ELanguage::ENGLISH, "bet_action_tag_call.png", "bet_action_tag_call.png"},
        {ELanguage::SPANISH, "bet_action_tag_call.png", "spanish/bet_action_tag_call.png"},
        // The word is the same in both languages.
        {ELanguage::SPANISH, "bet_action_tag_blind.png", "bet_action_tag_blind.png"},
        {ELanguage::HINDI, "bet_action_tag_call.png", "hindi/bet_action_tag_call.png"},
    };
    // A translated picture lies in a subfolder named after the language. Where there is none, the
    // path comes back unchanged.
    for (const auto& [language, asked, shown] : cases) {
        manager().setCurrentLanguageAndLoadData(language);
        EXPECT_EQ(getLocalizedPicture(tags + asked), tags + shown);
    }
    EXPECT_EQ(getLocalizedPicture(""), "");
}

TEST_F(Localization, IgnoresTranslationsThatAreNotText) {
    // The files written below are found through this search path.
    engine::files::addSearchPath(engine::files::writablePath(), true);
    engine::files::makeDirectory(engine::files::writablePath() + "translations");
    // The number, the empty key and the empty translation are skipped one by one, and "c" from the
    // same file still works.
    engine::files::writeText("translations/french.json", R"({"a": 5, "": "x", "b": "", "c": "C"})");
    manager().setCurrentLanguageAndLoadData(ELanguage::FRENCH);
    for (const auto& [key, text] : {std::pair("a", "a"), std::pair("", ""), std::pair("b", "b"), std::pair("c", "C")})
        EXPECT_EQ(manager().getTranslationFor(key), text);
    // A file with "+" in its name adds translations to the file without it, but doesn't replace existing ones.
    engine::files::writeText("translations/french+block.json", R"({"c": "later", "d": "D"})");
    // Setting the same language again reads the files again, which is how "d" appears.
    manager().setCurrentLanguageAndLoadData(ELanguage::FRENCH);
    EXPECT_EQ(manager().getTranslationFor("c"), "C");
    EXPECT_EQ(manager().getTranslationFor("d"), "D");
    // With this file still there, "c" would be found as "later" and the last lookup couldn't show
    // that nothing was loaded.
    engine::files::removeFile(engine::files::writablePath() + "translations/french+block.json");
    engine::files::writeText("translations/french.json", "broken");
    manager().setCurrentLanguageAndLoadData(ELanguage::FRENCH);
    // After a failed load the earlier translation "C" is gone too, so the key itself comes back.
    EXPECT_EQ(manager().getTranslationFor("c"), "c");
    EXPECT_TRUE(engine::testing::logged("Language file parsing error!"));
}

TEST_F(Localization, ChoosesAFontThatHasTheCharacters) {
    const std::pair<const char*, size_t> counts[] = {
        {roboto, 4}, {oswald, 6}, {"csd_resources/fonts/Arimo-Bold.ttf", 10}, {hindiFont, 1}, {"", 1}};
    for (const auto& [font, count] : counts)
        EXPECT_EQ(manager().getSupportedFontRangesByTTFPath(font).size(), count) << font;

    const auto text = engine::Text::create("", oswald, 20);
    // The two letters are close neighbours in Unicode, U+1E02 and U+1E00, but only the first is in
    // a range of Oswald. This catches ranges that are too wide.
    manager().setFontAndStringForUIText(text, "Ḃ");
    EXPECT_EQ(text->font(), oswald);
    manager().setFontAndStringForUIText(text, "Ḁ");
    EXPECT_EQ(text->font(), "");
    EXPECT_EQ(text->fontSize(), 20);

    // The wanted font is kept if it has the characters. Otherwise the script decides: Cyrillic
    // gets Roboto, Arabic an empty font name.
    EXPECT_EQ(manager().getFontPathForString("plain", oswald), oswald);
    EXPECT_EQ(manager().getFontPathForString("اب", oswald), "");
    EXPECT_EQ(manager().getFontPathForString("Жук", oswald), "csd_resources/fonts/Roboto-Regular.ttf");
}
