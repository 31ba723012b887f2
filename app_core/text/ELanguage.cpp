/*
 * Converts languages to their names and translation files, and names back to languages. Everything
 * rests on one table whose row numbers are the values of ELanguage, so a new language needs its
 * row at the matching position.
 */
#include "app_core/text/ELanguage.h"

namespace {

struct LanguageTexts {
    std::string_view name;
    std::string_view file;
};

// The name and the translation file of each language, in the order of ELanguage.
constexpr LanguageTexts languageTexts[] = {
    {"English", "translations/english.json"},       {"Hindi", "translations/hindi.json"},
    {"French", "translations/french.json"},         {"Italian", "translations/italian.json"},
    {"German", "translations/german.json"},         {"Spanish", "translations/spanish.json"},
    {"Portuguese", "translations/portuguese.json"},
};

const LanguageTexts& textsOf(ELanguage language) {
    // A negative value becomes a huge index, so one comparison covers both ends: -1 and 7 both
    // lead to row 0, English.
    const auto index = static_cast<size_t>(language);
    return languageTexts[index < std::size(languageTexts) ? index : 0];
}

} // namespace

std::string ELanguage_toString(ELanguage language) {
    return std::string(textsOf(language).name);
}

ELanguage ELanguage_fromString(const std::string& text) {
    const auto* found = std::ranges::find(languageTexts, text, &LanguageTexts::name);
    // The row number is the language: "German" is found in row 4, which is ELanguage::GERMAN.
    return found == std::end(languageTexts) ? ELanguage::ENGLISH
                                            : static_cast<ELanguage>(found - std::begin(languageTexts));
}

std::string ELanguage_getTranslationFile(ELanguage language) {
    return std::string(textsOf(language).file);
}
