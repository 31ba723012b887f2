#pragma once

#include <string>

// Sample values for testing whether a screen can display them. The game never uses it.
class UITestingHelper {
public:
    // Returns the next of a few prices, from the shortest to the longest that stores show, then starts again.
    static std::string getRandomPriceString();
};
