#pragma once

#include <cstdint>

enum class ECurrencySource : int32_t;

// Chips that the player owns already, but that are paid when they tap a popup's button. They are stored with the
// wallet's pending amounts. If the app is killed before the tap, they are paid when the player next enters the lobby.
namespace PendingChips {

void add(int64_t chips);
// Pays the chips when the player taps the button. Returns false if the lobby has already paid them. `extraBonus` is the
// part of `chips` that is a bonus.
bool pay(int64_t chips, ECurrencySource source, int64_t extraBonus = 0);

} // namespace PendingChips
