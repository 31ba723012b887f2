#pragma once

#include <cstdint>

// The apps that are made of this code. AppConfig::app_id says which one runs.
namespace Editions {

inline constexpr int32_t poker = 6;
inline constexpr int32_t blackjack = 7;
// Offers the same games as the first one.
inline constexpr int32_t poker2 = 8;
inline constexpr int32_t teenPatti = 9;

} // namespace Editions

// Whether Teen Patti is the main game of the running app.
bool isTeenPattiEdition();
