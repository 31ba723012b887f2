#pragma once

#include <cstdint>
#include <string>

// The number of a game. Some features, such as the prize wheel, have one too, for their prizes and analytics. Values
// outside this list can occur.
enum class EGameId : int32_t {
    INVALID = -1,
    POKER = 10,
    SITNGO = 15,
    BLACKJACK = 100,
    CRIBBAGE = 200,
    TEENPATTI = 300,
    LUDO = 400,
    ORBILUMA = 500,
    SNAKESANDLADDERS = 600,
    CHAADAR = 700,
    SPIN_WHEEL = 10001,
    SECRET_GIFT = 10002,
    SLOT_MACHINE = 10003,
    pokerBlitz = 10004,
    matchCardsMiniGame = 10010,
    bestFiveCardsMiniGame = 10011,
};

// Returns the name used in preference keys, analytics and JSON.
std::string EGameId_toString(EGameId game);
std::string EGameId_toDisplayString(EGameId game);
// Returns INVALID if no game has exactly this name.
EGameId EGameId_fromString(const std::string& text);
