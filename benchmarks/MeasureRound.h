#pragma once

#include "benchmarks/TableOnStage.h"

#include <benchmark/benchmark.h>

// A round is what a room has sent, "states", and who sat there, "clients". The first of them is the player.

// Runs the round on the table, drawing left out. The limits stand beside the figures.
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

// Between two states that follow each other, in which one bet or card changed.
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
