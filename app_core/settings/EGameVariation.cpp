/*
 * Translates between a variation's number and its names, and tells which variations are offered.
 * The position of a row in the table is the number of its variation, so lookups work in both
 * directions without storing the number.
 */
#include "app_core/settings/EGameVariation.h"

namespace {

struct VariationTexts {
    std::string_view key;
    std::string_view display;
    bool valid;
};

// The names of each variation, in the order of EGameVariation.
constexpr VariationTexts variationTexts[] = {
    {"NONE", "NONE", false},          {"TPT_JOKER", "JOKER", true},
    {"TPT_MUFLIS", "MUFLIS", true},   {"TPT_TJQKA", "10JQKA", true},
    {"TPT_AK47", "AK47", true},       {"TPT_999", "999", false},
    {"TPT_4xBLIND", "4xBLIND", true}, {"TPT_TOTALBLIND", "TOTAL BLIND", true},
};

// The cast turns a negative number into a huge index, so one comparison rejects both -1 and 1000.
VariationTexts textsOf(int variation) {
    const auto index = static_cast<size_t>(variation);
    return index < std::size(variationTexts) ? variationTexts[index] : VariationTexts{"INVALID", "INVALID", false};
}

} // namespace

std::string EGameVariation_toString(EGameVariation variation) {
    return std::string(textsOf(static_cast<int>(variation)).key);
}

std::string EGameVariation_toDisplayName(EGameVariation variation) {
    return std::string(textsOf(static_cast<int>(variation)).display);
}

// NONE and TPT_999 have names but aren't valid, like numbers outside the table.
bool EGameVariation_isValid(int variation) {
    return textsOf(variation).valid;
}

EGameVariation EGameVariation_fromString(const std::string& text) {
    // "TPT_AK47" is found at position 4, which is the value of EGameVariation::TPT_AK47.
    const auto* found = std::ranges::find(variationTexts, text, &VariationTexts::key);
    return found == std::end(variationTexts) ? EGameVariation::INVALID
                                             : static_cast<EGameVariation>(found - std::begin(variationTexts));
}
