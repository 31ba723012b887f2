#pragma once

#include "Classes/cards/TeenPattiPhase.h"

#include <cstdint>

// The phases of each game's state, for code that needs nothing else of the game. The numbers are sent to clients, so
// never change them. No two games use the same number, except for the phase before the first round.

// The phases of a poker table.
namespace PokerPhase {
// The state was just created. The first round starts soon.
inline constexpr int32_t created = 0;
// Sit-and-Go only: the table waits for players.
inline constexpr int32_t filling = 2003;
// Sit-and-Go only: all seats are taken, and the first hand starts soon.
inline constexpr int32_t locked = 2006;
inline constexpr int32_t betweenHands = 2010;
inline constexpr int32_t betting = 2020;
// A betting round is complete. Its bets still lie in front of the players.
inline constexpr int32_t collecting = 2030;
inline constexpr int32_t beforeStreet = 2033;
inline constexpr int32_t streetDealt = 2035;
// At most one player can still bet, so the rest of the board is dealt while all cards are open.
inline constexpr int32_t runOut = 2037;
inline constexpr int32_t boardComplete = 2040;
inline constexpr int32_t showdown = 2050;
inline constexpr int32_t result = 2060;
} // namespace PokerPhase

// The phases of a Blackjack table.
namespace BlackJackPhase {
inline constexpr int32_t created = 0;
inline constexpr int32_t seated = 1;
inline constexpr int32_t betting = 1000;
inline constexpr int32_t dealing = 1010;
inline constexpr int32_t dealt = 1020;
inline constexpr int32_t turn = 1030;
// A player has decided. The action is carried out a moment later.
inline constexpr int32_t action = 1031;
inline constexpr int32_t bust = 1040;
inline constexpr int32_t afterBust = 1050;
inline constexpr int32_t insurance = 1060;
// The dealer checks for a blackjack.
inline constexpr int32_t peek = 1070;
inline constexpr int32_t dealerPlays = 1080;
inline constexpr int32_t dealerBust = 1090;
inline constexpr int32_t afterDealerBust = 1100;
inline constexpr int32_t settling = 1110;
// The phases from here to `pushes` each show the results of one kind.
inline constexpr int32_t losers = 1150;
inline constexpr int32_t winners = 1160;
inline constexpr int32_t winnersPaid = 1161;
inline constexpr int32_t pushes = 1170;
inline constexpr int32_t clearing = 1180;
inline constexpr int32_t cleared = 1190;
} // namespace BlackJackPhase

// The phases of a Chaadar game.
namespace ChaadarPhase {
inline constexpr int32_t created = 0;
inline constexpr int32_t seating = 4005;
inline constexpr int32_t locked = 4010;
inline constexpr int32_t beforeDealing = 4015;
inline constexpr int32_t turn = 4020;
// A card was placed, and its lines are being shown.
inline constexpr int32_t scoring = 4025;
// The players can look at the final board.
inline constexpr int32_t ending = 4050;
inline constexpr int32_t over = 4055;
} // namespace ChaadarPhase
