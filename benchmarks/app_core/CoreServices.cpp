/*
 * Times four small calls: reading a stored flag, reading a stored number, shortening an amount and
 * searching a chat line for abusive words. main() fills the preferences with 400 entries before
 * the benchmarks run, so the two reads look up their keys among many others. Those two also
 * compare allocations() before and after their loops, to show whether a read allocates memory.
 */
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/AbusiveWordList.h"
#include "app_core/text/Utils.h"
#include "benchmarks/Allocations.h"
#include "engine/testing/Testing.h"

#include <benchmark/benchmark.h>

namespace {

// These benchmarks measure small functions that are called very often: in every frame, for every amount on the screen,
// or for every chat line on a server.

void readBool(benchmark::State& state) {
    GameUserPreferences& preferences = GameUserPreferences::getInstance();
    // The key is stored before the loop, so the reads find a value of true and don't fall back to
    // the default of false.
    preferences.setBoolForKey(GameUserPreferencesKeys::HAS_CLICKED_ON_VIP_ONFO_BUTTON, true);
    const int64_t before = allocations();
    for (auto _ : state)
        benchmark::DoNotOptimize(
            preferences.getBoolForKey(GameUserPreferencesKeys::HAS_CLICKED_ON_VIP_ONFO_BUTTON, false));
    // The counter holds the sum over all iterations of the loop, not an average. The write above
    // the loop isn't part of it.
    state.counters["allocations"] = static_cast<double>(allocations() - before);
}

void readInteger(benchmark::State& state) {
    GameUserPreferences& preferences = GameUserPreferences::getInstance();
    preferences.setIntegerForKey(GameUserPreferencesKeys::NUM_SAGAMAP_MAIN_POPUP_SEEN, 7);
    const int64_t before = allocations();
    for (auto _ : state)
        benchmark::DoNotOptimize(preferences.getIntegerForKey(GameUserPreferencesKeys::NUM_SAGAMAP_MAIN_POPUP_SEEN, 0));
    state.counters["allocations"] = static_cast<double>(allocations() - before);
}

void shortenAmount(benchmark::State& state) {
    // The amount rises by one in each iteration, so no two calls in a run format the same number.
    int64_t amount = 1'234'567;
    for (auto _ : state)
        benchmark::DoNotOptimize(Utils::getShortStringFromInt64(amount++, 5, ENumericSystem::INDIAN));
}

void searchForAbuse(benchmark::State& state) {
    rapidjson::Document document(rapidjson::kObjectType);
    rapidjson::Value words(rapidjson::kArrayType);
    // The value gets the document's allocator and so copies the characters. Without it, the array
    // would refer to temporary strings that are gone after the statement.
    for (int i = 0; i < 5000; ++i)
        words.PushBack(rapidjson::Value(Utils::toLowerCase(Utils::generateRandomString(8)), document.GetAllocator()),
                       document.GetAllocator());
    // AddMember() moves the array into the document and leaves words as null, so words can't be
    // used after this line.
    document.AddMember("abusive_words", words, document.GetAllocator());
    const auto list = AbusiveWordList::createFromJsonObject(document);
    const std::string line = Utils::toLowerCase(Utils::generateRandomString(200));
    for (auto _ : state)
        benchmark::DoNotOptimize(list->checkStringContainsAbuse(line));
}

BENCHMARK(readBool);
BENCHMARK(readInteger);
BENCHMARK(shortenAmount);
BENCHMARK(searchForAbuse);

} // namespace

int main(int argc, char** argv) {
    engine::testing::startTest();
    // Store as many preferences as a long-time player has.
    for (int i = 0; i < 200; ++i) {
        // These names differ from the two keys that the benchmarks read, so they only make the
        // store larger.
        GameUserPreferences::getInstance().setBoolForKey("SOME_OTHER_FLAG_" + std::to_string(i), true);
        GameUserPreferences::getInstance().setIntegerForKey("SOME_OTHER_NUMBER_" + std::to_string(i), i + 1);
    }
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
    return 0;
}
