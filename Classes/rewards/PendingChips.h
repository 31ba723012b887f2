#pragma once

#include <cstdint>

enum class ECurrencySource : int32_t;

// Chips that are the player's already, and that a popup has still to hand over by its button. They lie with the
// wallet's pending amounts: when the app is killed before, the next entry into the lobby pays them.
namespace PendingChips {

void add(int64_t chips);
// False when the lobby has paid them meanwhile. The extra bonus is a part of the chips.
bool pay(int64_t chips, ECurrencySource source, int64_t extraBonus = 0);

} // namespace PendingChips
