#pragma once

#include <cstdint>

// What a poker bot is up to in the running hand. It plays 3, which is never set, like DEFAULT.
enum class EPokerBotStrategy : int32_t {
    DEFAULT = 0,
    // A strong hand played quietly until the river.
    SLOW_PLAY = 1,
    // Bets and raises with a weak hand.
    BLUFF = 2,
    DUMB_MODE_CALL_ALL = 4,
    // Bets at random when nobody has bet.
    DUMB_MODE_CALL_OR_BET = 5,
};
