#pragma once

#include "Classes/cards/VADHandClass.h"

#include <string>

// Texts that tell players what a hand is. They are translation keys, so never change them.
class GameText {
public:
    // Returns an empty text if the status isn't shown in words.
    static std::string getTextForScore(VADHandClass::StatusText status);
    // These take the result of a poker hand, with its best five cards. The status alone doesn't distinguish a royal
    // flush from other straight flushes.
    static bool isRoyalFlush(const VADHandClass& result);
    static std::string getTextForResult(const VADHandClass& result);
    // Returns the name in files and configurations, such as "StraightFlush".
    static std::string getNameForResult(const VADHandClass& result);
    // Returns a scoring phrase with "%d" for the points.
    static std::string getTextForID(int id);
};
