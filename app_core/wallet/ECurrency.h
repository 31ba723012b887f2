#pragma once

#include <cstdint>
#include <string>

// The currencies of the wallet.
enum class ECurrency : int32_t {
    UNKNOWN = -1,
    COIN = 0,
    XP = 1,
    GEMS = 2,
    FAMEPOINTS = 3,
    LINEAR_COLLECTABLE_POINTS1 = 4,
    BATTLE_PASS_POINTS = 5,
};

// The text in keys and JSON.
std::string ECurrency_toString(ECurrency currency);
// "UNKNOWN" gives UNKNOWN, any text that is no currency gives COIN.
ECurrency ECurrency_fromString(const std::string& text);

// The currency as the player calls it: "CHIPS", "Chip".
std::string ECurrency_toVisibleText(ECurrency currency, bool upperCase, bool plural);
std::string Ecurrency_getSymbol(ECurrency currency);
// The amount in short form, "$2.5M". XP and fame points show their symbol alone.
std::string Ecurrency_amountToShortString(int64_t amount, ECurrency currency, bool withSymbol);
