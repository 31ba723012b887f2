/*
 * Describes a scripted round of blackjack and measures it with the shared functions for game
 * tables. play() supplies the settings of the room and a function that acts for the players: it
 * looks at the room's phase and makes the next action that fits. The first benchmark measures a
 * whole round in a fresh process, the second the change on the table after a bet.
 */
#include "Classes/rooms/BlackJackRoom.h"
#include "Classes/rooms/Phases.h"
#include "Classes/table/BlackJackGameManager.h"
#include "Classes/table_games/blackjack/BlackJackCardLayer.h"
#include "Classes/table_games/blackjack/BlackJackHUDLayer.h"
#include "benchmarks/game_tables/Round.h"

// A round with three players, of whom the first draws a card.
namespace {

using ActionType = VadBetActionClass::ActionType;
using Table = TableOnStage<BlackJackCardLayer, BlackJackHUDLayer, BlackJackGameManager>;

// Returns a new round each time, with its own memory of whether a card was drawn, so the
// benchmarks don't affect each other. The function in it returns true if the room accepted an
// action, and false if there was nothing to do in the current phase.
Round<BlackJackRoom> play() {
    return {{.game = EGameId::BLACKJACK,
             .settings = "serverconfig_blackjack_local.conf",
             .players = 3,
             .leastBuyIn = 1'000,
             .mostBuyIn = 20'000,
             .variation = EGameVariation::NONE,
             .lastPhase = BlackJackPhase::clearing},
            [hasDrawn = false](BlackJackRoom& room) mutable {
                const VADGameStateClass& state = *room.gameState;
                if (state.phase == BlackJackPhase::turn) {
                    // std::exchange() returns the old value and stores true. The first turn
                    // therefore gives HIT, and all later ones give STAND, also the next turn of
                    // the same player.
                    const ActionType action = std::exchange(hasDrawn, true) ? ActionType::STAND : ActionType::HIT;
                    return room.onBetActionFromClient(state.turnHandId, state.turnSetIndex, 0, action, false);
                }
                const bool isBetting = state.phase == BlackJackPhase::betting;
                if (!isBetting && state.phase != BlackJackPhase::insurance)
                    return false;
                const auto hands = state.getPlayerHandList();
                // Tries the hands in order and stops at the first whose action the room accepts,
                // so one call makes at most one successful action. If the room refuses all hands,
                // the result is false.
                return std::ranges::any_of(hands, [&](const auto& hand) {
                    return isBetting ? room.onBetActionFromClient(hand->id, 0, 500, ActionType::DEAL, false)
                                     : room.onBetActionFromClient(hand->id, 0, 0, ActionType::DONT_INSURE, false);
                });
            }};
}

// Measures the first round after the start. Must be the first benchmark, before anything of a table was shown or
// loaded.
void blackjackRound(benchmark::State& state) {
    measureRound<Table>(state, play());
}
// Just one iteration, because a second round would find pictures and files already loaded and be
// faster than what a player sees at first.
BENCHMARK(blackjackRound)->UseManualTime()->Iterations(1)->Unit(benchmark::kMillisecond);

// Measures the change when a player bets.
void blackjackBet(benchmark::State& state) {
    measureChange<Table>(state, play(), 2);
}
BENCHMARK(blackjackBet)->Unit(benchmark::kMillisecond);

} // namespace
