#include "Classes/rooms/TPTJokerGameRoom.h"

namespace {

// The ids of jokers start above those of all playing cards.
constexpr int16_t firstJoker = 7000;
constexpr size_t jokers = 10;

} // namespace

void TPTJokerGameRoom::createGameStateOnGameStart() {
    TeenPattiGameRoom::createGameStateOnGameStart();
    state().gameVariation = gameVariation;
    state().jokerCardIds.resize(jokers);
    std::iota(state().jokerCardIds.begin(), state().jokerCardIds.end(), firstJoker);
}
