#pragma once

#include <cstdint>

// Constants of the prize wheel.
namespace SpinWheelRules {

// Gems for a spin and for a super spin, and the factor for the chips that a super spin wins.
inline constexpr int64_t spinCostInGems = 1;
inline constexpr int64_t superSpinCostInGems = 10;
inline constexpr int64_t superSpinRewardMultiplier = 100;

// Gems that come with the purchase of the super spin, and how long it lasts.
inline constexpr int64_t superSpinPurchaseGems = 20;
inline constexpr int64_t superSpinDurationInSecs = 3600;

inline constexpr int slices = 10;
inline constexpr int32_t betMultipliers[] = {1, 2, 3, 15, 50, 250};

} // namespace SpinWheelRules
