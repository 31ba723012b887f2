/*
 * Looks up texts by their English wording in a map read from JSON files, and judges fonts by
 * comparing a text's code points with the ranges listed here for each font family. The constructor
 * loads the preferred language, so the first getInstance() already reads files. The reverse map is
 * built on another thread and taken over by the next reverse look-up. translateNodeRecursive()
 * joins both halves: it walks a node tree, translates the texts it finds and passes the results
 * through the font checks.
 */
#include "app_core/text/LocalizationManager.h"

#include "app_core/settings/AppConfig.h"
#include "app_core/settings/AppSettings.h"
#include "app_core/text/AmountWords.h"
#include "app_core/text/UnicodeUtil.h"
#include "app_core/text/Utils.h"
#include "engine/core/Core.h"
#include "engine/core/Json.h"
#include "engine/drawing/Label.h"
#include "engine/files/Files.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"

namespace {

constexpr const char* hindiFont = "csd_resources/fonts/NotoSans-Regular-hindi.ttf";
constexpr const char* wideFont = "csd_resources/fonts/Roboto-Regular.ttf";
constexpr const char* systemFont = "";

using Range = std::pair<char32_t, char32_t>;

// A part of the font's path, by which the font is recognised. `oswald` and `roboto` are the same for two other fonts.
constexpr std::string_view arimo = "Arimo-";
// The characters that the font can display.
constexpr Range arimoRanges[] = {
    {0x0000, 0x05F4}, {0x1D00, 0x21A8}, {0x2202, 0x2248}, {0x2260, 0x2265}, {0x2C60, 0x2E17},
    {0xA717, 0xA721}, {0xA788, 0xA78C}, {0xFB1D, 0xFB4F}, {0xFE20, 0xFE20},
};
constexpr std::string_view oswald = "Oswald-";
constexpr Range oswaldRanges[] = {
    {0x0000, 0x04E9}, {0x1E02, 0x1E0B}, {0x1E1E, 0x1E6B}, {0x1E80, 0x1E85}, {0x1E9E, 0x1EF9}, {0x2010, 0x2265},
};
constexpr std::string_view roboto = "Roboto-";
constexpr Range robotoRanges[] = {{0x0000, 0x0513}, {0x1E00, 0x1EF9}, {0x1F4D, 0x2265}, {0xFB01, 0xFB04}};
// The fallback for a path that names neither Oswald nor Roboto. It ends at 0x00FB, so a Cyrillic
// letter such as U+0416 makes setFontAndString() switch to the system's font, while Roboto's first
// range includes it.
constexpr Range otherRanges[] = {{0x0000, 0x00FB}};

// The names of the text nodes that show players' names. All scene files use these.
constexpr std::string_view playerNames[] = {"name_label", "player_name_label"};

using Translations = std::vector<std::pair<std::string, std::string>>;

// Appends the file's usable pairs to `phrases`. A file that can't be parsed or isn't an object
// adds nothing, so the phrases from the other files are kept.
void addPhrases(const std::string& file, Translations& phrases) {
    rapidjson::Document document;
    document.Parse(engine::files::readText(file));
    if (document.HasParseError()) {
        engine::log("Language file parsing error! %s", file.c_str());
        return;
    }
    if (!document.IsObject())
        return;
    for (const auto& [name, value] : document.GetObject()) {
        if (!value.IsString())
            continue;
        const std::string key = name.GetString();
        const std::string translation = value.GetString();
        if (!key.empty() && !translation.empty())
            phrases.emplace_back(key, translation);
    }
}

// Reads the translations from "german.json", then from each "german+BLOCK.json" in the same folder.
Translations readPhrases(ELanguage language) {
    const std::string file = engine::files::fullPath(ELanguage_getTranslationFile(language));
    Translations phrases;
    addPhrases(file, phrases);
    const std::string folder = Utils::getDirectoryPathFromFilePath(file);
    // The plus sign is part of the prefix: for "german.json" it is "german+", so a file called
    // "germany.json" isn't taken for a block.
    const std::string start = Utils::removeFileExtension(Utils::getFileNameFromPath(file)) + "+";
    for (const std::string& name : engine::files::list(folder))
        if (name.starts_with(start) && name.ends_with(".json"))
            addPhrases(folder + "/" + name, phrases);
    return phrases;
}

std::string textOr(const std::map<std::string, std::string>& texts, const std::string& key) {
    const auto found = texts.find(key);
    return found == texts.end() ? key : found->second;
}

// Sets the text of an engine::Text or engine::Label, and changes the font if it can't display the text.
template <typename T>
void setFontAndString(const LocalizationManager& manager, T& target, const std::string& text) {
    // The byte check comes first because it is cheap: a text that passes it is neither decoded nor
    // compared with the font's ranges. Invalid UTF-8 that gets as far as the range check fails it,
    // and so gets the system's font too. Nothing here switches back when a later text would fit
    // the earlier font.
    const std::string font = target.font();
    if (Utils::doesStringContainNonStandardCharsForDisplay(text) &&
        !UnicodeUtil::utf8_stringAllCharsInRange(text, manager.getSupportedFontRangesByTTFPath(font)))
        target.setFont(systemFont);
    target.setString(text);
}

} // namespace

// The preferred language is read just once, here. A later change of the setting takes effect only
// through setCurrentLanguageAndLoadData().
LocalizationManager::LocalizationManager() {
    setCurrentLanguageAndLoadData(AppSettings::getInstance().getPreferedLanguage());
}

LocalizationManager& LocalizationManager::getInstance() {
    static LocalizationManager instance;
    return instance;
}

void LocalizationManager::setCurrentLanguageAndLoadData(ELanguage language) {
    // Look-ups find their map by currentLanguage, so it has to change together with the loaded
    // data.
    currentLanguage = language;
    AmountWords::setLanguage(language);
    loadTranslationsForLanguage(language);
}

void LocalizationManager::loadTranslationsForLanguage(ELanguage language) {
    translations.clear();
    // Creates an entry even if the file is damaged, so that the file isn't read again at each look-up.
    Phrases& phrases = translations[language];
    // emplace() keeps the first entry for a key, so the main file wins over the block files, which
    // readPhrases() puts after it.
    for (const auto& [key, translation] : readPhrases(language))
        phrases.emplace(key, translation);
}

// The task works on its own copy of the language list and on a local map, so it shares no member
// with the main thread. A second call during a load waits for the first one, because a future from
// std::async blocks when it is replaced.
void LocalizationManager::loadInverseTranslations() {
    // Use another thread, because loading all languages takes longer than a frame. They are first needed in a chat.
    inverseLoading = std::async(std::launch::async, [languages = AppConfig::Ins().supported_languages] {
        // If several keys have the same translation, the one read last wins, so the order of the
        // supported languages matters.
        Phrases inverse;
        for (const ELanguage language : languages)
            for (const auto& [key, translation] : readPhrases(language))
                inverse[translation] = key;
        return inverse;
    });
}

std::string LocalizationManager::getTranslationFor(const std::string& key) {
    return getTranslationFor(key, currentLanguage);
}

std::string translated(const std::string& text) {
    return LocalizationManager::getInstance().getTranslationFor(text);
}

std::string LocalizationManager::getTranslationFor(const std::string& key, ELanguage language) {
    // The entry is missing only after loadTranslationsForLanguage() was called directly for a
    // language other than the current one.
    if (!translations.contains(currentLanguage))
        loadTranslationsForLanguage(language);
    const auto phrases = translations.find(currentLanguage);
    return phrases == translations.end() ? key : textOr(phrases->second, key);
}

std::string LocalizationManager::getOrdinal(int64_t number) {
    constexpr const char* endings[] = {"th", "st", "nd", "rd"};
    // Numbers whose tens digit is 1 take "th": 113 % 100 / 10 is 1, so the digit becomes 0 and the
    // result is "113th". For 22 the tens digit is 2, so the last digit 2 selects "nd". The number
    // mustn't be negative, because the digit is used as an index.
    const int64_t lastDigit = number % 100 / 10 == 1 ? 0 : number % 10;
    const std::string english = std::to_string(number) + endings[lastDigit < 4 ? lastDigit : 0];
    // Some languages have words of their own for the first numbers. In English, there is no pattern for the others.
    const std::string word = getTranslationFor(english);
    // A word for the exact number comes first, then the pattern, then the English form. With the
    // pattern "%s." and no entry for "21st", 21 becomes "21.". Getting "%sth" back means that the
    // language has no pattern.
    const std::string pattern = getTranslationFor("%sth");
    return word != english || pattern == "%sth" ? word : Utils::fillPlaceholders(pattern, {std::to_string(number)});
}

std::string LocalizationManager::getInverseTranslationFor(const std::string& text) {
    // get() waits until the background load is finished and leaves the future invalid, so each
    // result is taken over once. Before any load the map is empty, and the text comes back
    // unchanged.
    if (inverseLoading.valid())
        inverseTranslations = inverseLoading.get();
    return textOr(inverseTranslations, text);
}

std::string LocalizationManager::getLocalizedFontFile(const std::string& fontPath) const {
    return getLocalizedFontFile(fontPath, currentLanguage);
}

std::string LocalizationManager::getLocalizedFontFile(const std::string& fontPath, ELanguage language) const {
    return language == ELanguage::HINDI ? hindiFont : fontPath;
}

LocalizationManager::FontRanges
LocalizationManager::getSupportedFontRangesByTTFPath(const std::string& fontPath) const {
    FontRanges ranges;
    const auto add = [&](std::span<const Range> more) { ranges.insert(ranges.end(), more.begin(), more.end()); };
    const auto is = [&](std::string_view family) { return fontPath.find(family) != std::string::npos; };
    // Arimo is tested outside the chain below, so its path usually gets otherRanges as well, which
    // its own first range already covers.
    if (is(arimo))
        add(arimoRanges);
    if (is(oswald))
        add(oswaldRanges);
    else if (is(roboto))
        add(robotoRanges);
    else
        add(otherRanges);
    return ranges;
}

std::string LocalizationManager::getFontPathForString(const std::string& text,
                                                      const std::string& defaultFontPath) const {
    if (!Utils::doesStringContainNonStandardCharsForDisplay(text))
        return defaultFontPath;
    // Arabic has to be tested before the fallback, which would return a font file for it. Unlike
    // setFontAndString(), this method doesn't check whether the default font covers the text.
    if (UnicodeUtil::utf8_hasArabicChars(text))
        return systemFont;
    return getLocalizedFontFile(wideFont);
}

void LocalizationManager::setFontAndStringForUIText(engine::Text* widget, const std::string& text) const {
    if (widget)
        setFontAndString(*this, *widget, text);
}

void LocalizationManager::setFontAndStringForUILabel(engine::Label* label, const std::string& text) const {
    if (label)
        setFontAndString(*this, *label, text);
}

void LocalizationManager::translateNodeRecursive(engine::Node* node) {
    // The text that a node shows is used as the key, so the tree must still be in English.
    // Switching an already translated tree to another language needs nodes with their English
    // texts again.
    if (currentLanguage == ELanguage::ENGLISH || !node)
        return;
    if (auto* text = engine::as<engine::Text>(node)) {
        // A player may be called like a phrase of the game, so names aren't looked up. Their font
        // is still checked.
        const bool isName = std::ranges::count(playerNames, text->name()) != 0;
        setFontAndStringForUIText(text, isName ? text->string() : getTranslationFor(text->string()));
        return;
    }
    // Labels contain generated texts such as names and amounts, so only their font may have to change.
    if (auto* label = engine::as<engine::Label>(node)) {
        setFontAndStringForUILabel(label, label->string());
        return;
    }
    // Unlike the two cases above, a button doesn't end the walk: its children are visited too.
    if (auto* button = engine::as<engine::Button>(node)) {
        const std::string title = getTranslationFor(button->title());
        button->setTitle(title);
        // This changes the font only in Hindi. In other languages getLocalizedFontFile() returns
        // the path it was given.
        if (Utils::doesStringContainNonStandardCharsForDisplay(title))
            button->setTitleFont(getLocalizedFontFile(button->titleFont()));
    }
    for (const auto& child : node->children())
        translateNodeRecursive(child.get());
}
