#pragma once

#include "benchmarks/TableOnStage.h"

#include <benchmark/benchmark.h>

// A round has the `states` that a room has sent, and the `clients` who sat there. The first client is the player.

// Measures a table that shows the round, without drawing. Prints the figures with their limits.
template <typename Table, typename Round>
void measureRound(benchmark::State& state, const Round& round) {
    for (auto _ : state) {
        std::unique_ptr<Table> table;
        const int64_t me = round.clients.getClients().front()->sid;
        const double opening = millisFor([&] { table = std::make_unique<Table>(me, round.clients); });
        double longest = 0;
        double whole = 0;
        for (const auto& message : round.states) {
            table->receive(MsgType::vadGameState, message);
            for (int frame = 0; frame < 40; ++frame) {
                const double taken = millisFor([] { engine::testing::step(); });
                longest = std::max(longest, taken);
                whole += taken;
            }
        }
        if (table->seats() != static_cast<int>(round.clients.getClients().size()))
            state.SkipWithError("the round does not show");
        state.SetIterationTime(whole / 1000);
        state.counters["states"] = static_cast<double>(round.states.size());
        state.counters["first_frame_ms"] = opening;
        state.counters["first_frame_limit_ms"] = 250;
        state.counters["longest_frame_ms"] = longest;
        state.counters["longest_frame_limit_ms"] = 8;
    }
}

// Measures the change between two consecutive states, which differ in one bet or card.
template <typename Table, typename Round>
void measureChange(benchmark::State& state, const Round& round, size_t first) {
    Table table(round.clients.getClients().front()->sid, round.clients);
    table.receive(MsgType::vadGameState, round.states.at(first));
    for (int i = 0; i < 300; ++i)
        engine::testing::step();
    bool isAfter = false;
    for (auto _ : state) {
        state.PauseTiming();
        isAfter = !isAfter;
        table.receive(MsgType::vadGameState, round.states.at(isAfter ? first + 1 : first));
        state.ResumeTiming();
        table.show();
    }
    state.counters["limit_ms"] = 1.5;
}
