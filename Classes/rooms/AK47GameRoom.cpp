/*
 * Lets the base class create the state first, then sets sixteen joker IDs, with the four IDs of a
 * rank 13 apart.
 */
#include "Classes/rooms/AK47GameRoom.h"

void AK47GameRoom::createGameStateOnGameStart() {
    TeenPattiGameRoom::createGameStateOnGameStart();
    state().gameVariation = EGameVariation::TPT_AK47;
    state().jokerCardIds = {1, 14, 27, 40, 13, 26, 39, 52, 4, 17, 30, 43, 7, 20, 33, 46};
}
