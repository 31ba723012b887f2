#pragma once

#include <string>

// Made-up values with which a screen must cope.
class UITestingHelper {
public:
    // The next of a few prices, from the shortest to the longest that stores show, and then again from the first.
    static std::string getRandomPriceString();
};
