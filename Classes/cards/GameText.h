#pragma once

#include "Classes/cards/VADHandClass.h"

#include <string>

// Texts that tell players what a hand is. They are translation keys, so never change them.
class GameText {
public:
    // Returns an empty text if the status isn't shown in words.
    static std::string getTextForScore(VADHandClass::StatusText status);
    // Returns a scoring phrase with "%d" for the points.
    static std::string getTextForID(int id);
};
