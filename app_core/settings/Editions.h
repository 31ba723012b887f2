#pragma once

#include <cstdint>

// The editions of the app that this code builds. AppConfig::app_id is the one that is running.
namespace Editions {

inline constexpr int32_t poker = 6;
inline constexpr int32_t blackjack = 7;
// Has the same games as the first poker edition.
inline constexpr int32_t poker2 = 8;
inline constexpr int32_t teenPatti = 9;

} // namespace Editions

// These return true if the running edition is the one for Teen Patti, or the one for Blackjack.
bool isTeenPattiEdition();
bool isBlackjackEdition();
