#pragma once

#include <cstdint>
#include <string>

// The variation of a Teen Patti table. Values outside this list can occur.
enum class EGameVariation : int32_t {
    NONE = 0,
    TPT_JOKER = 1,
    TPT_MUFLIS = 2,
    TPT_TJQKA = 3,
    TPT_AK47 = 4,
    TPT_999 = 5,
    TPT_4xBLIND = 6,
    TPT_TOTALBLIND = 7,
    // Returned for an unknown name.
    INVALID = 1000,
};

// Returns the name used in preference keys, analytics and JSON.
std::string EGameVariation_toString(EGameVariation variation);
std::string EGameVariation_toDisplayName(EGameVariation variation);
// Returns true if the game offers tables of this variation.
bool EGameVariation_isValid(int variation);
// Returns INVALID if no variation has exactly this name.
EGameVariation EGameVariation_fromString(const std::string& text);
