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

// Translates the game's English texts into the player's language, and selects fonts that can display them. The key of a
// translation is the English text. Main thread only.
class LocalizationManager {
public:
    // Ranges of code points, both ends included.
    using FontRanges = std::vector<std::pair<char32_t, char32_t>>;

    static LocalizationManager& getInstance();

    ELanguage getCurrentLanguage() const { return currentLanguage; }
    void setCurrentLanguageAndLoadData(ELanguage language);
    // Replaces the translations that were loaded before.
    void loadTranslationsForLanguage(ELanguage language);
    // Loads all languages in the background, for getInverseTranslationFor().
    void loadInverseTranslations();

    // Both overloads return the key if there is no translation. `language` is ignored if translations are already
    // loaded: then the current language is used.
    std::string getTranslationFor(const std::string& key);
    std::string getTranslationFor(const std::string& key, ELanguage language);
    // Returns for example "3rd".
    std::string getOrdinal(int64_t number);
    // Returns the key for a text in any language, or the text itself if it is unknown.
    std::string getInverseTranslationFor(const std::string& text);

    std::string getLocalizedFontFile(const std::string& fontPath) const;
    std::string getLocalizedFontFile(const std::string& fontPath, ELanguage language) const;
    FontRanges getSupportedFontRangesByTTFPath(const std::string& fontPath) const;
    // Returns a font that can display the text. An empty path means the system's font.
    std::string getFontPathForString(const std::string& text, const std::string& defaultFontPath) const;

    // These set the text, and switch to the system's font if the current one can't display it.
    void setFontAndStringForUIText(engine::Text* widget, const std::string& text) const;
    void setFontAndStringForUILabel(engine::Label* label, const std::string& text) const;

    // Translates the texts and buttons of a whole tree in place, apart from players' names: each engine::Text called
    // "name_label" or "player_name_label". Does nothing in English.
    void translateNodeRecursive(engine::Node* node);

private:
    LocalizationManager();

    using Phrases = std::map<std::string, std::string>;

    ELanguage currentLanguage;
    // Contains only the language that was loaded last.
    std::map<ELanguage, Phrases> translations;
    Phrases inverseTranslations;
    // The result of loadInverseTranslations(), until it is first needed.
    std::future<Phrases> inverseLoading;
};

// Returns the text in the player's language, or the text itself if it has no translation. Main thread only.
std::string translated(const std::string& text);
