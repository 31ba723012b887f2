/*
 * Works as a pass-through: keys, phrases and font paths come back exactly as the caller gave them,
 * whatever language is set. The one piece of state is currentLanguage, which starts as English and
 * which none of the lookups here read. The methods can be called in any order.
 */
#include "app_core/LocalizationManager.h"

// Missing: the phrases and the fonts.

LocalizationManager::LocalizationManager() : currentLanguage(ELanguage::ENGLISH) {}

LocalizationManager& LocalizationManager::getInstance() {
    static LocalizationManager instance;
    return instance;
}

void LocalizationManager::setCurrentLanguageAndLoadData(ELanguage language) {
    // Only the choice is recorded; no loading is started from here.
    currentLanguage = language;
}

void LocalizationManager::loadTranslationsForLanguage(ELanguage, bool) {}

void LocalizationManager::loadInverseTranslations() {}

std::string LocalizationManager::getTranslationFor(const std::string& key) {
    // The key doubles as the shown text, so callers get a usable string even though nothing is
    // looked up.
    return key;
}

std::string LocalizationManager::getTranslationFor(const std::string& key, ELanguage) {
    return key;
}

std::string LocalizationManager::getInverseTranslationFor(const std::string& text) const {
    return text;
}

std::string LocalizationManager::getLocalizedFontFile(const std::string& fontPath) const {
    return fontPath;
}

std::string LocalizationManager::getLocalizedFontFile(const std::string& fontPath, ELanguage) const {
    return fontPath;
}

LocalizationManager::FontRanges LocalizationManager::getSupportedFontRangesByTTFPath(const std::string&) const {
    return {};
}

// The text isn't examined; the caller's default font wins for every string.
std::string LocalizationManager::getFontPathForString(const std::string&, const std::string& defaultFontPath) const {
    return defaultFontPath;
}

void LocalizationManager::setFontAndStringForUIText(engine::Text*, const std::string&) const {}

void LocalizationManager::setFontAndStringForUILabel(engine::Label*, const std::string&) const {}

void LocalizationManager::translateNodeRecursive(engine::Node*) {}
