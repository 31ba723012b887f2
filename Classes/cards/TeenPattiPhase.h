#pragma once

#include <cstdint>

// The phases of a Teen Patti table. The numbers are sent to clients, so never change them.
namespace TeenPattiPhase {
inline constexpr int32_t created = 0;
inline constexpr int32_t betweenRounds = 3009;
// Everybody has three cards. Next, the boot is collected, which is everybody's first bet.
inline constexpr int32_t dealt = 3010;
inline constexpr int32_t bootCollected = 3015;
inline constexpr int32_t betting = 3020;
inline constexpr int32_t sideShowAsked = 3030;
inline constexpr int32_t sideShowAccepted = 3040;
inline constexpr int32_t sideShowDecided = 3050;
// The cards are about to be turned up.
inline constexpr int32_t show = 3060;
inline constexpr int32_t settling = 3070;
inline constexpr int32_t result = 3080;
} // namespace TeenPattiPhase
