#include "Classes/cards/TeenPattiGameState.h"
#include "Classes/rooms/TeenPattiGameRoom.h"
#include "Classes/table/TeenPattiGameManager.h"
#include "Classes/table_games/teen_patti/TeenPattiCardLayer.h"
#include "Classes/table_games/teen_patti/TeenPattiHUDLayer.h"
#include "benchmarks/game_tables/Round.h"

// A round in which five players bet blind, then three of them pack and the last two show.
namespace {

using ActionType = VadBetActionClass::ActionType;
using Table = TableOnStage<TeenPattiCardLayer, TeenPattiHUDLayer, TeenPattiGameManager>;

Round<TeenPattiGameRoom> play() {
    return {
        {.game = EGameId::TEENPATTI,
         .settings = "serverconfig_teenpatti_local.conf",
         .players = 5,
         .leastBuyIn = 2'500,
         .mostBuyIn = 100'000,
         .variation = EGameVariation::NONE,
         .lastPhase = TeenPattiPhase::result},
        [turns = 0](TeenPattiGameRoom& room) mutable {
            const VADGameStateClass& state = *room.gameState;
            if (state.phase != TeenPattiPhase::betting)
                return false;
            ++turns;
            const ActionType action = turns <= 5 ? ActionType::BLIND : turns <= 8 ? ActionType::PACK : ActionType::SHOW;
            return room.onBetActionFromClient(state.turnHandId, 0, 0, action, false);
        }};
}

// Measures the first round after the start. Must be the first benchmark, before anything of a table was shown or
// loaded.
void teenPattiRound(benchmark::State& state) {
    measureRound<Table>(state, play());
}
BENCHMARK(teenPattiRound)->UseManualTime()->Iterations(1)->Unit(benchmark::kMillisecond);

// Measures the change when a player bets blind.
void teenPattiBet(benchmark::State& state) {
    measureChange<Table>(state, play(), 5);
}
BENCHMARK(teenPattiBet)->Unit(benchmark::kMillisecond);

} // namespace
