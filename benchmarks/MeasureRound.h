#pragma once

#include "benchmarks/TableOnStage.h"

#include <benchmark/benchmark.h>

// In this file, a Round contains `states`, which a room sent during one round, and `clients`, who sat at its table. The
// first client is the local player.

// Measures how long a table takes to open and to show all states of the round, without drawing. Prints the figures with
// their limits.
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

// Measures how long a table takes to show the change between two consecutive states, which differ in one bet or card.
// `first` is the index of the earlier one.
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
