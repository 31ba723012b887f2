#include "Classes/qa/RecordedHands.h"

#include "cmake/Places.h"
#include "engine/files/Files.h"
#include "engine/testing/Testing.h"

#include <benchmark/benchmark.h>

namespace {

constexpr size_t mostReplayed = 5000;
constexpr const char* handEnd = "\r\n\r\n\r\n";

} // namespace

// Measures how long it takes to replay recorded hands. The sample file has only a few, so it's repeated until there are
// as many as one run accepts.
static void BackTestOfFiveThousandHands(benchmark::State& state) {
    engine::testing::startTest();
    const std::string sample = engine::files::readText(inSource("/tests/qa/samples/hands.txt"));
    constexpr size_t usableInSample = 9;
    std::string hands;
    for (size_t usable = 0; usable < mostReplayed; usable += usableInSample)
        hands += sample + handEnd;
    engine::files::writeText("hands.txt", hands);

    for (auto _ : state) {
        std::fflush(stdout);
        const int exitCode = RecordedHands::backTest(engine::files::writablePath() + "hands.txt");
        if (exitCode != 0)
            state.SkipWithError("the money went elsewhere");
    }
    state.SetItemsProcessed(state.iterations() * static_cast<int64_t>(mostReplayed));
}
BENCHMARK(BackTestOfFiveThousandHands)->Unit(benchmark::kSecond)->Iterations(1);

BENCHMARK_MAIN();
