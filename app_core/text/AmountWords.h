#pragma once

#include "app_core/text/ELanguage.h"

// How Utils writes amounts for the player: "1,234,567" and "2.5M" are "1.234.567" and "2,5M" in German, and Hindi has
// its own words for short ones. Any thread may ask for amounts.
namespace AmountWords {

void setLanguage(ELanguage language);

} // namespace AmountWords
