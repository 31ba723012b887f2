#pragma once

#include <cstdint>
#include <string>

// Lifetime statistics of a player's online games.
enum class EPersistentStatType : int32_t {
    UNKNOWN = 0,
    POKER_ONLINE_HANDS_PLAYED = 50,
    POKER_ONLINE_HANDS_WON = 51,
    POKER_ONLINE_BIGGEST_POT_WON = 52,
    POKER_ONLINE_NUM_OF_FOLDS = 53,
    POKER_ONLINE_NUM_OF_ALLINS = 54,
    POKER_ONLINE_BIGGEST_BUYIN = 55,
    SITNGO_ONLINE_HANDS_PLAYED = 100,
    SITNGO_ONLINE_HANDS_WON = 101,
    SITNGO_ONLINE_BIGGEST_POT_WON = 102,
    SITNGO_ONLINE_NUM_OF_FOLDS = 103,
    SITNGO_ONLINE_NUM_OF_ALLINS = 104,
    SITNGO_ONLINE_BIGGEST_BUYIN = 105,
    SITNGO_ONLINE_GAMEOVER_WINS = 106,
    SITNGO_ONLINE_GAMEOVER_PLAYS = 107,
    CHAADAR_ONLINE_GAMEOVER_PLAYS = 200,
    CHAADAR_ONLINE_GAMEOVER_WINS = 201,
    BLACKJACK_ONLINE_HANDS_PLAYED = 300,
    BLACKJACK_ONLINE_HANDS_WON = 301,
    BEST_WINNING_HAND = 1000,
};

// These two return "UNKNOWN" for an unknown type.
std::string EPersistentStatType_toString(EPersistentStatType type);
std::string EPersistentStatType_toVisibleText(EPersistentStatType type);
// Returns the type whose name is exactly this string, otherwise UNKNOWN.
EPersistentStatType EPersistentStatType_fromString(const std::string& text);
