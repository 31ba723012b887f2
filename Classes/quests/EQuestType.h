#pragma once

#include <cstdint>

// The event that advances a quest, from "questType" in the quest's file. Every event counts as 1 unless noted
// otherwise.
enum class EQuestType : int32_t {
    // A round ended at a poker, Sit-and-Go, Teen Patti or Blackjack table. All three numbers mean the same.
    ROUND = 1,
    ROUND_2 = 2,
    ROUND_3 = 12,
    // The player finished a tournament.
    PLACE = 4,
    // The player sent a friend request.
    FRIEND_REQUEST = 6,
    // The player reached a higher level in a currency, such as XP.
    LEVEL_UP = 11,
    // The player acted at a table, for example with a call or a raise.
    BET_ACTION = 15,
    // A balance changed.
    BALANCE_CHANGE = 31,
    // The player's turn in Chaadar ended. These types count the lines that were scored, the turn itself, and the sum of
    // the lines' scores.
    CHAADAR_LINES = 50,
    CHAADAR_TURN = 51,
    CHAADAR_SCORE = 52,
    // The player got a collectable.
    COLLECTABLE = 61,
    // The player sent a gift, a message or an emoji at a table.
    GIFT = 71,
    CHAT = 72,
    EMOJI = 73,
    // The player signed in with an account.
    SIGN_IN = 76,
    // The player has a certain level or balance of a currency. The progress is the level or balance itself.
    REACH_LEVEL = 100,
    REACH_BALANCE = 101,
    // The player gained a currency. Counts the amount. Chips at the tables listed for ROUND are counted when the
    // round's result is shown.
    GAIN = 201,
    // The player gained travel points. Counts the points.
    TRAVEL_POINTS = 202,
    // The player spent a currency. Counts the amount.
    SPENDING = 203,
};
