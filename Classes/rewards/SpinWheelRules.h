#pragma once

#include <cstdint>

// The numbers of the prize wheel.
namespace SpinWheelRules {

// Gems for a spin, and by how much its chips are multiplied.
inline constexpr int64_t spinCostInGems = 1;
inline constexpr int64_t superSpinCostInGems = 10;
inline constexpr int64_t superSpinRewardMultiplier = 100;

// What the bought super spin brings, and how long it lasts.
inline constexpr int64_t superSpinPurchaseGems = 20;
inline constexpr int64_t superSpinDurationInSecs = 3600;

inline constexpr int slices = 10;
inline constexpr int32_t betMultipliers[] = {1, 2, 3, 15, 50, 250};

} // namespace SpinWheelRules
