#pragma once

#include <cstdint>

// Times for offers that become useless when a season or event ends, in seconds before that end.
namespace EndingOffer {

// From this time on, the offer shows a countdown.
inline constexpr int64_t countdown = 3600;
// From this time on, the offer is no longer sold. Orders that arrive later count for the next season or event.
inline constexpr int64_t closed = 300;

} // namespace EndingOffer
