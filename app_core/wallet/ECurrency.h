#pragma once

#include <cstdint>
#include <string>

enum class ECurrency : int32_t {
    UNKNOWN = -1,
    COIN = 0,
    XP = 1,
    GEMS = 2,
    FAMEPOINTS = 3,
    LINEAR_COLLECTABLE_POINTS1 = 4,
    BATTLE_PASS_POINTS = 5,
};

// Returns the name used in preference keys and JSON.
std::string ECurrency_toString(ECurrency currency);
// Returns UNKNOWN for "UNKNOWN", but COIN for any string that isn't a currency.
ECurrency ECurrency_fromString(const std::string& text);

// Returns the name that players see, such as "CHIPS" or "Chip".
std::string ECurrency_toVisibleText(ECurrency currency, bool upperCase, bool plural);
std::string Ecurrency_getSymbol(ECurrency currency);
// Returns a short form of the amount, such as "$2.5M". For XP and fame points, it is only the symbol.
std::string Ecurrency_amountToShortString(int64_t amount, ECurrency currency, bool withSymbol);
