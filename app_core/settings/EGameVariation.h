#pragma once

#include <cstdint>
#include <string>

// The variation of a Teen Patti table. Any number may occur.
enum class EGameVariation : int32_t {
    NONE = 0,
    TPT_JOKER = 1,
    TPT_MUFLIS = 2,
    TPT_TJQKA = 3,
    TPT_AK47 = 4,
    TPT_999 = 5,
    TPT_4xBLIND = 6,
    TPT_TOTALBLIND = 7,
    // What an unknown text reads as.
    INVALID = 1000,
};

// The text in keys, analytics and JSON.
std::string EGameVariation_toString(EGameVariation variation);
std::string EGameVariation_toDisplayName(EGameVariation variation);
// Whether tables of this variation are on offer.
bool EGameVariation_isValid(int variation);
// The variation with exactly that key text, else INVALID.
EGameVariation EGameVariation_fromString(const std::string& text);
