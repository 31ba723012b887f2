#pragma once

#include "app_core/settings/EGameVariation.h"

#include <vector>

// Returns all variations of Teen Patti that the game offers, so that tests notice if a new one is incomplete.
inline std::vector<EGameVariation> allVariations() {
    std::vector<EGameVariation> all;
    for (int number = 0; number < 100; ++number)
        if (EGameVariation_isValid(number))
            all.push_back(EGameVariation{number});
    return all;
}
