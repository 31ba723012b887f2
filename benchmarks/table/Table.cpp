/*
 * Builds poker states as FlatBuffers and times how a table on a stage reads and shows them.
 * writeState() and clientList() make up matching players, and Table hands both to the classes
 * under test. A state goes through two steps: receive() reads it and show() brings it to the
 * screen, so each benchmark can time one step and pause the clock for the other. Frames in between
 * come from engine::testing::step().
 */
#include "Classes/table/PokerGameManager.h"
#include "benchmarks/Allocations.h"
#include "benchmarks/TableOnStage.h"
#include "tests/table/SampleTable.h"

#include <benchmark/benchmark.h>

// Measures a table with nine players, without drawing. Prints the times with their limits.
namespace {

constexpr int players = 9;
// The players get the ids 9001 to 9009. writeState() uses them for hands and clientList() for
// clients, so both must count from here.
constexpr int64_t ownId = 9001;

using Builder = flatbuffers::FlatBufferBuilder;

// Writes a state from the middle of a hand: everybody has two cards and a bet, the board has three cards, and the deck
// has the rest.
void writeState(Builder& builder, int64_t firstBet) {
    PokerGameState state(players, 50, 1000, 20000, 15000);
    state.gameId = EGameId::POKER;
    state.phase = PokerPhase::betting;
    int card = 1;
    for (int i = 0; i < players; ++i) {
        const auto hand = state.addHand(ownId + i, false);
        hand->tableIndex = i;
        hand->balance = 5000 * (i + 1);
        // Only the first player's bet depends on the argument. The others bet 100 to 800, so two
        // states written with different arguments differ in this one amount.
        hand->betAmounts[0] = i == 0 ? firstBet : 100 * i;
        hand->betStates[0] = VadBetActionClass::ActionType::CALL;
        // The counter runs on across hands and board, so no card is dealt twice: the hands get 1
        // to 18 and the board 19 to 21.
        hand->addCard(card++, 0);
        hand->addCard(card++, 0);
    }
    const auto board = state.addHand(VADHandClass::boardId, false);
    for (int i = 0; i < 3; ++i)
        board->addCard(card++, 0)->setFaceUpPublic(true);
    state.addHand(VADHandClass::potId, false)->balance = 12'000;
    state.addHand(VADHandClass::deckId, false);
    state.turnHandId = ownId + 3;
    state.serializeToFlatBufferFinal(builder);
}

VADClientListClass clientList() {
    VADClientListClass list;
    for (int i = 0; i < players; ++i) {
        const auto client = std::make_shared<ClientInfo>();
        // Must equal the id of the hand that writeState() adds for the same i.
        client->sid = ownId + i;
        client->userId = 500 + i;
        client->name = "Player " + std::to_string(i);
        client->profilePicIdV2 = i + 1;
        client->famePoints = 1000 * i;
        list.addClient(client);
    }
    return list;
}

class Table : public TableOnStage<SampleCardLayer, SampleHUDLayer, PokerGameManager> {
public:
    // Runs one frame right after the set-up, so a benchmark starts with a stage that has already
    // had a frame.
    Table() : TableOnStage(ownId, clientList()) { engine::testing::step(); }
};

// Times show() alone, for a state that differs from the previous one in a single bet.
void oneBetChanged(benchmark::State& state) {
    Table table;
    Builder states[2];
    writeState(states[0], 100);
    writeState(states[1], 200);
    table.receive(MsgType::vadGameState, states[0]);
    // Lets the table settle after the first state, so that its set-up doesn't count in the
    // measured iterations.
    for (int i = 0; i < 300; ++i)
        engine::testing::step();
    size_t next = 0;
    for (auto _ : state) {
        state.PauseTiming();
        // The table already has states[0], so the first iteration takes states[1], the next one
        // states[0], and so on. Receiving the same state twice in a row would leave no change to
        // measure.
        table.receive(MsgType::vadGameState, states[++next % 2]);
        state.ResumeTiming();
        table.show();
    }
    state.counters["limit_ms"] = 1;
}
BENCHMARK(oneBetChanged)->Unit(benchmark::kMillisecond);

// Measures a frame of a table at rest: no message arrives during the loop.
void frameWithoutAState(benchmark::State& state) {
    Table table;
    Builder only;
    writeState(only, 100);
    table.receive(MsgType::vadGameState, only);
    for (int i = 0; i < 300; ++i)
        engine::testing::step();
    // Read after the 300 frames, so that creating the table isn't counted.
    const int64_t before = allocations();
    for (auto _ : state)
        engine::testing::step();
    // kAvgIterations divides by the number of frames: 500 allocations in 1000 frames give 0.5.
    state.counters["allocations"] =
        benchmark::Counter(static_cast<double>(allocations() - before), benchmark::Counter::kAvgIterations);
    state.counters["limit_ms"] = 0.1;
}
BENCHMARK(frameWithoutAState)->Unit(benchmark::kMillisecond);

// Shows the first state, which creates all seats and cards. Their pictures were already loaded for an earlier table.
void firstState(benchmark::State& state) {
    Builder only;
    writeState(only, 100);
    // Holds the scene of the earlier table beyond the block below, since the pictures could be
    // unloaded together with it.
    engine::RefPtr<ZvScene> keepsPictures;
    {
        Table earlier;
        earlier.receive(MsgType::vadGameState, only);
        earlier.show();
        keepsPictures = earlier.scene;
    }
    for (auto _ : state) {
        state.PauseTiming();
        auto table = std::make_unique<Table>();
        table->receive(MsgType::vadGameState, only);
        state.ResumeTiming();
        table->show();
        state.PauseTiming();
        // Makes sure that the measured call really created the nine seats. Otherwise, a state that
        // was ignored would look very fast.
        if (table->seats() != players)
            state.SkipWithError("the state does not show");
        // Destroys the table while the clock is paused, so that its cleanup isn't part of the
        // time.
        table = nullptr;
        state.ResumeTiming();
    }
    state.counters["limit_ms"] = 10;
}
BENCHMARK(firstState)->Unit(benchmark::kMillisecond);

// Reads states without showing them. A player who leaves the table has to wait until all received states are read.
void readingAState(benchmark::State& state) {
    Table table;
    Builder only;
    writeState(only, 100);
    int waiting = 0;
    for (auto _ : state) {
        table.receive(MsgType::vadGameState, only);
        // Received states pile up until they are shown. Showing them after every 1000 keeps the
        // pile limited, and happens outside the measured time.
        if (++waiting == 1000) {
            state.PauseTiming();
            table.show();
            waiting = 0;
            state.ResumeTiming();
        }
    }
    state.counters["limit_ms"] = 0.2;
}
BENCHMARK(readingAState)->Unit(benchmark::kMillisecond);

} // namespace

BENCHMARK_MAIN();
