#pragma once

#include <cstdint>

// What ends with its season or event: who buys it shortly before would have nothing of it. Seconds before that end.
namespace EndingOffer {

// From then on the offer says how long it holds.
inline constexpr int64_t countdown = 3600;
// From then on there is none. An order that comes later is for the next season or event.
inline constexpr int64_t closed = 300;

} // namespace EndingOffer
