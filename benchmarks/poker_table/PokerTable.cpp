#include "Classes/rooms/PokerGameRoom.h"
#include "Classes/rooms/PokerGameState.h"
#include "Classes/server/BotDetails.h"
#include "Classes/server/ServerConfig.h"
#include "Classes/table/PokerGameManager.h"
#include "Classes/table_games/poker/PokerCardLayer.h"
#include "Classes/table_games/poker/PokerHUDLayer.h"
#include "app_core/ServerLog.h"
#include "benchmarks/TableOnStage.h"

#include <benchmark/benchmark.h>

// A whole hand of seven players on the real table, drawing left out. The limits stand beside the figures.
namespace {

using ActionType = VadBetActionClass::ActionType;

constexpr int players = 7;

// On this thread's processor: the machine may have other work.
double millisFor(const std::function<void()>& work) {
    const auto now = [] {
        timespec time{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
    };
    const double start = now();
    work();
    return now() - start;
}

// What a room sends during one hand, from the deal to the next.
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
                // One raises, one folds, the others stay.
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

// Runs first: nothing of a table was shown or loaded before.
void firstHand(benchmark::State& state) {
    const Hand hand;
    for (auto _ : state) {
        std::unique_ptr<Table> table;
        const int64_t me = hand.clients.getClients().front()->sid;
        const double opening = millisFor([&] { table = std::make_unique<Table>(me, hand.clients); });
        double longest = 0;
        double whole = 0;
        for (const auto& message : hand.states) {
            table->receive(MsgType::vadGameState, message);
            for (int frame = 0; frame < 40; ++frame) {
                const double taken = millisFor([] { engine::testing::step(); });
                longest = std::max(longest, taken);
                whole += taken;
            }
        }
        if (table->seats() != players)
            state.SkipWithError("the hand does not show");
        state.SetIterationTime(whole / 1000);
        state.counters["states"] = static_cast<double>(hand.states.size());
        state.counters["first_frame_ms"] = opening;
        state.counters["first_frame_limit_ms"] = 250;
        state.counters["longest_frame_ms"] = longest;
        state.counters["longest_frame_limit_ms"] = 8;
    }
}
BENCHMARK(firstHand)->UseManualTime()->Iterations(1)->Unit(benchmark::kMillisecond);

void oneBetChanged(benchmark::State& state) {
    const Hand hand;
    Table table(hand.clients.getClients().front()->sid, hand.clients);
    // In the middle of the first betting round.
    const auto& before = hand.states[6];
    const auto& after = hand.states[7];
    table.receive(MsgType::vadGameState, before);
    for (int i = 0; i < 300; ++i)
        engine::testing::step();
    bool isAfter = false;
    for (auto _ : state) {
        state.PauseTiming();
        isAfter = !isAfter;
        table.receive(MsgType::vadGameState, isAfter ? after : before);
        state.ResumeTiming();
        table.show();
    }
    state.counters["limit_ms"] = 1.5;
}
BENCHMARK(oneBetChanged)->Unit(benchmark::kMillisecond);

} // namespace

BENCHMARK_MAIN();
