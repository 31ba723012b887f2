#pragma once

#include <cstdint>
#include <string>

// The languages of the user interface.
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
// The language with exactly that name, else English.
ELanguage ELanguage_fromString(const std::string& text);
// The packaged file with its phrases; the English one for an unknown language.
std::string ELanguage_getTranslationFile(ELanguage language);
