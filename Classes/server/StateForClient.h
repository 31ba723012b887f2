#pragma once

#include <cstdint>
#include <memory>

class VADGameStateClass;

// Returns a copy of a room's state with only what this client may know:
// - Cards that the player can't see have stand-in ids.
// - The deck contains the unused stand-ins and, in Blackjack, all cards that the player can't see. It's sorted by id,
//   so it doesn't reveal which cards come next.
// - If all others have folded, the winner's score is hidden, since it would reveal their cards.
// - Actions that others have chosen ahead of their turns are removed.
std::shared_ptr<VADGameStateClass> getStateForClient(const VADGameStateClass& state, int64_t sid);
