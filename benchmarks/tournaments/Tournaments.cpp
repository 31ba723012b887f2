/*
 * Times the opening of tournament popups and the refilling of a table in another popup.
 * enterLobby() loads the tournament configuration and opens the main menu, which the other
 * functions need first. measureOpening() takes the code that opens a popup, runs it once as a
 * warm-up, and then times it together with one frame per iteration. The points table is filled
 * repeatedly in a popup that stays open.
 */
#include "Classes/ring_feature/SitNGoAndChaadarCollectableDataManager.h"
#include "Classes/ring_feature/SitNGoAndChaadarGameOverPopup.h"
#include "Classes/ring_feature/SitNGoAndChaadarSelectionPopupHelper.h"
#include "Classes/rooms/SitNGoConfigManager.h"
#include "Classes/world_tour/FameInfoPopupWithTabs.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/SceneEnum.h"
#include "app_core/ui_core/SimpleScrollViewWithCallbacks.h"
#include "app_core/ui_core/ZvUI.h"
#include "benchmarks/TableOnStage.h"
#include "cmake/Places.h"
#include "zvui/GenericTwoButtonPopupV2.h"

#include <benchmark/benchmark.h>

// Measures how long a player waits for the popups of tournaments, with loaded pictures. Prints the figures with their
// limits.
namespace {

void enterLobby() {
    prepareDevice();
    engine::files::addSearchPath(inSource("/backend/content/files"));
    const auto store = std::make_shared<SitNGoConfigManager>();
    store->parseJsonData(EGameId::SITNGO, engine::files::readText("sitngo_config_local.json"));
    // Installed before the scene changes, so that the lobby already finds this configuration.
    SitNGoConfigManager::setInstance(store);
    SceneManager::getInst()->changeScene(SceneEnum::MAIN_MENU);
    engine::testing::step();
    // showResult() takes its buy-in from this entry.
    store->currentConfig = store->getConfigAtIndex(EGameId::SITNGO, 0);
}

// Measures the time until the first frame that shows the popup.
template <typename Open>
void measureOpening(benchmark::State& state, const Open& open) {
    enterLobby();
    const auto openOnce = [&open] {
        open();
        engine::testing::step();
    };
    // The first opening loads the pictures, so it happens before the loop and isn't measured.
    openOnce();
    for (auto _ : state) {
        state.PauseTiming();
        // Each iteration must start without a popup. The frame after the removal is run while the
        // clock is paused, so that its work doesn't count as opening.
        PopupManager::getInstance()->removeAll();
        engine::testing::step();
        state.ResumeTiming();
        openOnce();
    }
    // Leaves no popup behind for the benchmark that runs next.
    PopupManager::getInstance()->removeAll();
    state.counters["limit_ms"] = 50;
}

// Measures the time from the server's report of the player's place until the prize is paid and the result shows.
void showResult(benchmark::State& state) {
    measureOpening(state, [] {
        // Read inside the lambda, because measureOpening() sets the configuration in enterLobby()
        // before it calls this.
        const auto tournament = SitNGoConfigManager::getInstance()->currentConfig;
        // Runs at each opening, including the warm-up, so the prize is granted again every time.
        // Both calls must get the same place and prize.
        SitNGoAndChaadarCollectableDataManager::getInstance().grantGameOverRewards(EGameId::SITNGO,
                                                                                   tournament->buyInAmount, 2, 200'000);
        SitNGoAndChaadarGameOverPopup::show(EGameId::SITNGO, tournament->buyInAmount, 2, 200'000, 0);
    });
}
BENCHMARK(showResult)->Unit(benchmark::kMillisecond);

void showChoice(benchmark::State& state) {
    measureOpening(state, [] { SitNGoAndChaadarSelectionPopupHelper::showSelectionPopup(EGameId::SITNGO); });
}
BENCHMARK(showChoice)->Unit(benchmark::kMillisecond);

void fillPointsTable(benchmark::State& state) {
    enterLobby();
    const auto popup = FameInfoPopupWithTabs::show();
    const engine::Node* list = ZvUI::findNodeWithName(popup, "points_table_scroll_view");
    // The named node is the scroll view inside the table, so the table is its parent. If the node
    // is missing or its parent has another type, this is null and the benchmark ends with an
    // error.
    auto* table = list ? dynamic_cast<SimpleScrollViewWithCallbacks*>(list->parent()) : nullptr;
    if (!table) {
        state.SkipWithError("there is no table");
        return;
    }
    // The table is a plain pointer into the popup, so the popup has to stay open during the loop.
    // No frame is run here, so drawing isn't included.
    for (auto _ : state)
        table->checkDataAndRefreshUI(false);
    state.counters["limit_ms"] = 16;
}
BENCHMARK(fillPointsTable)->Unit(benchmark::kMillisecond);

} // namespace

BENCHMARK_MAIN();
