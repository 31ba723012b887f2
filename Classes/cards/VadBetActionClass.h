#pragma once

#include <cstdint>
#include <string>

// What a player does at a table: the type of the action and the chips that they bet.
class VadBetActionClass {
public:
    // The type of an action. Hands also store it as the bet state of each card set. Peers and rooms also use other
    // numbers, so any number may occur.
    enum class ActionType : int32_t {
        NONE = 0,

        // Poker
        FOLD = 1,
        CHECK = 2,
        CALL = 3,
        RAISE = 4,
        ALLIN = 5,
        BLINED_BET_SMALL = 23,
        BLINED_BET_BIG = 24,

        // Blackjack
        DEAL = 100,
        STAND = 101,
        HIT = 102,
        SPLIT = 103,
        DOUBLEDOWN = 104,
        BUST = 105,
        INSURE = 106,
        CHANGE_BET_AMOUNT = 107,
        DONT_INSURE = 108,
        // The hand takes no part in the current round.
        SIT_OUT = 110,

        // Teen Patti
        SEE = 200,
        PACK = 201,
        BLIND = 202,
        BLIND_DOUBLE = 203,
        CHAAL = 204,
        CHAAL_DOUBLE = 205,
        SIDE_SHOW = 206,
        SIDE_SHOW_ACCEPT = 207,
        SIDE_SHOW_DECLINE = 208,
        SHOW = 209,
        SIDESHOW_PACK = 210,
        SIDESHOW_WON = 211,

        // Leaving any game
        QUIT_GAME = 300,
        KICKED = 301,
    };

    VadBetActionClass(ActionType type, int chips) : amount(chips), actionType(type) {}

    // Returns the action's name in statistics and records, or an empty string if it has none.
    static std::string getStringForActionType(ActionType type);
    // Returns the words that are shown next to the player's picture, or an empty text if there are none.
    static std::string getDisplayStringForActionType(ActionType type);
    // Returns the path of the image that shows the action in words next to the player's picture, or an empty string if
    // there is none.
    static std::string getImagePathForActionType(ActionType type);

    int64_t amount;
    ActionType actionType;
};
