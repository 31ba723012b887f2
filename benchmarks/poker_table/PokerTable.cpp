#include "Classes/rooms/PokerGameRoom.h"
#include "Classes/rooms/PokerGameState.h"
#include "Classes/server/BotDetails.h"
#include "Classes/server/ServerConfig.h"
#include "Classes/table/PokerGameManager.h"
#include "Classes/table_games/poker/PokerCardLayer.h"
#include "Classes/table_games/poker/PokerHUDLayer.h"
#include "app_core/http/ServerLog.h"
#include "benchmarks/MeasureRound.h"

// Shows a whole hand of seven players on the real table, without drawing. Prints the figures with their limits.
namespace {

using ActionType = VadBetActionClass::ActionType;

constexpr int players = 7;

// What a room sends during one hand, from the deal to the next one.
struct Hand {
    Hand() {
        prepareDevice();
        ServerLog::setLogLevel(0);
        ServerConfig config(ServerConfig::ESource::TEXT, engine::files::readText("serverconfig_poker_local.conf"));
        PokerGameRoom room(1, false, 2'500, 25'000, config, EGameVariation::NONE);
        for (int i = 0; i < players; ++i) {
            const auto client = ClientInfo::createNew(nullptr);
            client->money = 10'000;
            client->name = "Player " + std::to_string(i);
            client->profilePicIdV2 = 5 * i + 1;
            clients.addClient(client);
            room.addPlayer(client);
        }
        room.startGame();
        int32_t phase = 0;
        int turns = 0;
        while (std::exchange(phase, room.gameState->phase) != PokerPhase::result ||
               room.gameState->phase == PokerPhase::result) {
            engine::testing::moveClocks(0.1);
            bool changed = room.periodicCheck();
            const PokerGameState& state = static_cast<PokerGameState&>(*room.gameState);
            if (const auto hand = state.getHandById(state.turnHandId); hand && state.phase == PokerPhase::betting) {
                // One player raises and one folds. The others stay.
                const int64_t missing = state.currentBet - hand->getBetAmount(0);
                ++turns;
                changed |= turns == 2    ? room.onBetActionFromClient(hand->id, 0, missing + 300, ActionType::RAISE)
                           : turns == 4  ? room.onBetActionFromClient(hand->id, 0, 0, ActionType::FOLD)
                           : missing > 0 ? room.onBetActionFromClient(hand->id, 0, missing, ActionType::CALL)
                                         : room.onBetActionFromClient(hand->id, 0, 0, ActionType::CHECK);
            }
            if (changed)
                room.gameState->serializeToFlatBufferFinal(states.emplace_back());
        }
    }

    std::deque<flatbuffers::FlatBufferBuilder> states;
    VADClientListClass clients;
};

using Table = TableOnStage<PokerCardLayer, PokerHUDLayer, PokerGameManager>;

// Measures the first hand after the start. Must be the first benchmark, before anything of a table was shown or loaded.
void firstHand(benchmark::State& state) {
    measureRound<Table>(state, Hand());
}
BENCHMARK(firstHand)->UseManualTime()->Iterations(1)->Unit(benchmark::kMillisecond);

void oneBetChanged(benchmark::State& state) {
    // The state with this index is in the middle of the first betting round.
    measureChange<Table>(state, Hand(), 6);
}
BENCHMARK(oneBetChanged)->Unit(benchmark::kMillisecond);

} // namespace

BENCHMARK_MAIN();
