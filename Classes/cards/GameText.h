#pragma once

#include "Classes/cards/VADHandClass.h"

#include <string>

// Texts that tell players what a hand is. They are translation keys, so never change them.
class GameText {
public:
    // Returns the words for a hand's category, or an empty text if it isn't shown in words.
    static std::string getTextForScore(VADHandClass::StatusText status);
    // Returns whether a scored poker hand is a royal flush. A royal flush has the same status as any other straight
    // flush, so this function, getTextForResult() and getNameForResult() also need the hand's best five cards.
    static bool isRoyalFlush(const VADHandClass& result);
    static std::string getTextForResult(const VADHandClass& result);
    // Returns the hand's name in files and configurations, such as "StraightFlush".
    static std::string getNameForResult(const VADHandClass& result);
    // Returns a phrase that announces points, such as "%d for Pair", or the end of a game. Ids start at 1. Currently
    // there is no game that uses these phrases.
    static std::string getTextForID(int id);
};
