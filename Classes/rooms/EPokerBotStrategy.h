#pragma once

#include <cstdint>

// A poker bot's plan for the current hand. The value 3 is never set and works like DEFAULT.
enum class EPokerBotStrategy : int32_t {
    DEFAULT = 0,
    // Plays a strong hand quietly until the river.
    SLOW_PLAY = 1,
    // Bets and raises with a weak hand.
    BLUFF = 2,
    DUMB_MODE_CALL_ALL = 4,
    // Like DUMB_MODE_CALL_ALL, but bets at random if nobody has bet.
    DUMB_MODE_CALL_OR_BET = 5,
};
