#pragma once

#include <cstdint>
#include <string>

enum class ELanguage : int32_t {
    ENGLISH = 0,
    HINDI = 1,
    FRENCH = 2,
    ITALIAN = 3,
    GERMAN = 4,
    SPANISH = 5,
    PORTUGUESE = 6,
};

std::string ELanguage_toString(ELanguage language);
// Returns English if no language has exactly this name.
ELanguage ELanguage_fromString(const std::string& text);
// Returns the path of the packaged translations, or of the English file if the language is unknown.
std::string ELanguage_getTranslationFile(ELanguage language);
