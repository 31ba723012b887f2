#pragma once

#include "Classes/cards/VADHandClass.h"

#include <string>

// The words in which a player reads what a hand is. They are keys for translation, so each letter counts.
class GameText {
public:
    // Empty where a status is not shown in words.
    static std::string getTextForScore(VADHandClass::StatusText status);
    // Scoring phrases with "%d" for the points.
    static std::string getTextForID(int id);
};
