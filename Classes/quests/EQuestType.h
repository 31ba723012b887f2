#pragma once

#include <cstdint>

// Which event moves a quest, and by how much: the "questType" of its file. Unless it says more, by one. At the tables
// the player is known by his hand's id.
enum class EQuestType : int32_t {
    // A round is over at a table of poker, Sit-and-Go, Teen Patti or Blackjack. Three numbers for the same.
    ROUND = 1,
    ROUND_2 = 2,
    ROUND_3 = 12,
    // He has his place in a tournament.
    PLACE = 4,
    // He asked somebody to be his friend.
    FRIEND_REQUEST = 6,
    // A currency's level rose.
    LEVEL_UP = 11,
    // He acted at a table.
    BET_ACTION = 15,
    // A balance changed.
    BALANCE_CHANGE = 31,
    // His turn is over in Chaadar: for each line that it made, once, by the sum of their scores.
    CHAADAR_LINES = 50,
    CHAADAR_TURN = 51,
    CHAADAR_SCORE = 52,
    // He got a collectable.
    COLLECTABLE = 61,
    // He sent a gift, a message, an emoji at a table.
    GIFT = 71,
    CHAT = 72,
    EMOJI = 73,
    // He signed in with an account.
    SIGN_IN = 76,
    // A currency's level, its balance: the count is what he has.
    REACH_LEVEL = 100,
    REACH_BALANCE = 101,
    // He gained a currency: by the gain; at the tables of type 1 by what he won.
    GAIN = 201,
    // He gained travel points: by these.
    TRAVEL_POINTS = 202,
    // He spent a currency: by the amount.
    SPENDING = 203,
};
