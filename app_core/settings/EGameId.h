#pragma once

#include <cstdint>
#include <string>

// A game, or a feature that uses the same numbers for its prizes and analytics. Any number may occur.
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

// The text in keys, analytics and JSON.
std::string EGameId_toString(EGameId game);
std::string EGameId_toDisplayString(EGameId game);
// The game with exactly that key text, else INVALID.
EGameId EGameId_fromString(const std::string& text);
