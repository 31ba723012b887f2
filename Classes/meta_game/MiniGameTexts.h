#pragma once

#include "app_core/wallet/GenericPrize.h"

#include <string>
#include <vector>

// How the small games write sentences and amounts.
namespace MiniGameTexts {

// The sentence in the player's language, with the values in its places.
std::string sentence(const std::string& english, const std::vector<std::string>& values);
// "1,000", or "1.2M" when it has more digits.
std::string amount(int64_t value, int digits = 5);
// The chips among the prizes.
int64_t chips(const GenericPrize::Prizes& prizes);

} // namespace MiniGameTexts
