#pragma once

#include "app_core/text/ELanguage.h"

#include <future>
#include <map>
#include <string>
#include <utility>
#include <vector>

namespace engine {
class Label;
class Node;
class Text;
} // namespace engine

// Turns the English texts of the program into the player's language, and finds fonts that can show them. The key of a
// phrase is its English text. Main thread only.
class LocalizationManager {
public:
    // Inclusive ranges of code points.
    using FontRanges = std::vector<std::pair<char32_t, char32_t>>;

    static LocalizationManager& getInstance();

    ELanguage getCurrentLanguage() const { return currentLanguage; }
    void setCurrentLanguageAndLoadData(ELanguage language);
    // Takes the place of the language that was there.
    void loadTranslationsForLanguage(ELanguage language);
    // For the way back, from all languages.
    void loadInverseTranslations();

    // The key itself where there is no translation.
    std::string getTranslationFor(const std::string& key);
    std::string getTranslationFor(const std::string& key, ELanguage language);
    // "3rd"
    std::string getOrdinal(int64_t number);
    // From a text in any language back to its key, else the text itself.
    std::string getInverseTranslationFor(const std::string& text);

    std::string getLocalizedFontFile(const std::string& fontPath) const;
    std::string getLocalizedFontFile(const std::string& fontPath, ELanguage language) const;
    FontRanges getSupportedFontRangesByTTFPath(const std::string& fontPath) const;
    // An empty path is the system's font.
    std::string getFontPathForString(const std::string& text, const std::string& defaultFontPath) const;

    // Sets the text, and the system's font where the present one cannot show it.
    void setFontAndStringForUIText(engine::Text* widget, const std::string& text) const;
    void setFontAndStringForUILabel(engine::Label* label, const std::string& text) const;

    // Translates buttons and texts of a whole tree in place. In English it does nothing.
    void translateNodeRecursive(engine::Node* node);

private:
    LocalizationManager();

    using Phrases = std::map<std::string, std::string>;

    ELanguage currentLanguage;
    // One language at most.
    std::map<ELanguage, Phrases> translations;
    Phrases inverseTranslations;
    // What loadInverseTranslations began, until somebody needs it.
    std::future<Phrases> inverseLoading;
};
