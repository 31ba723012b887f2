#pragma once

#include "app_core/text/ELanguage.h"

// Sets how Utils formats amounts for the player's language. For example, "1,234,567" and "2.5M" are "1.234.567" and
// "2,5M" in German, and Hindi has its own words for short amounts. Thread-safe.
namespace AmountWords {

void setLanguage(ELanguage language);

} // namespace AmountWords
