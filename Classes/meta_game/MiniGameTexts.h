#pragma once

#include "app_core/wallet/GenericPrize.h"

#include <string>
#include <vector>

// Sentences and amounts for the texts of the mini-games.
namespace MiniGameTexts {

// Translates the sentence and the values, and inserts the values into its placeholders.
std::string sentence(const std::string& english, const std::vector<std::string>& values);
// Returns the number of chips among the prizes.
int64_t chips(const GenericPrize::Prizes& prizes);

} // namespace MiniGameTexts
