#pragma once

#include <cstdint>
#include <memory>

class VADGameStateClass;

// What one client gets of his room's state: every card that he may not see has a stand-in for its id.
// Those that nobody holds lie in the deck, together with all real cards that he cannot see: which of them are still to
// come, and in which order, stays here. So does what only the cards of a winner tell whom nobody has called, and what
// others have chosen ahead of their turns.
std::shared_ptr<VADGameStateClass> getStateForClient(const VADGameStateClass& state, int64_t sid);
