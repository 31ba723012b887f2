/*
 * Builds screens through the toolkit and times loading a scene, opening a popup, filling a grid
 * and running the frames of a screen at rest. The benchmarks call openScreen() first, which
 * provides one scene manager for the whole process with a scene and a popup layer. Since that
 * scene outlives a benchmark, those that add nodes to it remove them at the end. Limits are stored
 * as counters next to the times; nothing here fails when a limit is exceeded.
 */
#include "app_core/settings/AppConfig.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/CardSprite.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvSampleNodeController.h"
#include "app_core/ui_core/ZvScrollViewControllerNode.h"
#include "app_core/ui_core/ZvTimerControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/actions/ActionRunner.h"
#include "engine/actions/Scheduler.h"
#include "engine/files/Files.h"
#include "engine/scenefile/SceneFile.h"
#include "engine/testing/Testing.h"
#include "engine/widgets/Text.h"
#include "zvui/GenericTwoButtonPopupV2.h"

#include <benchmark/benchmark.h>

// Measures how long a player waits for a screen to open, and what a screen at rest costs. Prints the times with their
// limits.
namespace {

// The least scene manager that popups can be shown on. It adds its own popup layer to the scene,
// and it ignores scene changes, toast messages and the return to the foreground, so none of these
// add work to the figures.
class Manager : public BaseSceneManager {
public:
    Manager() {
        popupLayer = ZvLayer::create();
        scene->addChild(popupLayer);
    }
    void changeScene(int) override {}
    using BaseSceneManager::showToastMessage;
    // The using declaration above keeps other overloads of this name in the base class visible,
    // which this override would otherwise hide.
    void showToastMessage(const std::string&, float, float, EToastStyle, bool, const std::vector<uint16_t>&,
                          engine::Vec2, EToastAnimType) override {}
    void applicationWillEnterForeground() override {}
};

// Sets the design size before the configuration that depends on the screen's size, and both before
// the manager is constructed. The manager is static: the first call creates it, and later calls
// return the same one with the same scene. The step at the end lets pending work run before a
// benchmark starts its loop.
Manager& openScreen() {
    engine::setDesignSize({1040, 608});
    AppConfig::Ins().setScreenSizeRelatedConfigs();
    static Manager manager;
    PopupManager::initSharedInstance(nullptr, &manager);
    engine::testing::step();
    return manager;
}

// Adds the writable folder as a search path if there are fewer than two paths or if the file can't
// be found yet. The check comes before the write, so a file that an earlier run of the benchmark
// wrote is found, and the folder isn't added again for it.
void writeScene(const std::string& path, const std::string& text) {
    if (engine::files::searchPaths().size() < 2 || engine::files::fullPath(path).empty())
        engine::files::addSearchPath(engine::files::writablePath());
    engine::files::writeText(path, text);
}

// Loads 200 nodes, of which a fifth are texts and a tenth buttons. The argument is 1 for the toolkit, or 0 for only the
// engine.
void loadScreen(benchmark::State& state) {
    openScreen();
    std::string text = "{ \"root\": { \"children\": [";
    // With the root, these 199 children make 200 nodes: 20 buttons (0, 10, up to 190), 40 texts
    // (1, 6, up to 196) and 139 plain nodes. Each entry ends with a comma, the last one too, so
    // the loader has to accept a trailing comma.
    for (int i = 0; i < 199; ++i)
        text += std::string("{ \"name\": \"n") + std::to_string(i) + "\", " +
                (i % 10 == 0  ? R"("type": "Button", "title": "Play", "image": "ui/golden_coin.png" },)"
                 : i % 5 == 1 ? R"("type": "Text", "string": "999.9M" },)"
                              : R"("size": [40, 40] },)");
    writeScene("screen.csb", text + "] } }");
    const bool byToolkit = state.range(0) != 0;
    for (auto _ : state)
        benchmark::DoNotOptimize(byToolkit ? ZvUI::createNodeFromTessel("screen.csb")
                                           : engine::SceneFile::load("screen.csb"));
    // This limit applies to the difference between the two runs: with argument 1, the time may be
    // 1000 microseconds above the time with argument 0.
    state.counters["limit_us_more_than_0"] = 1000;
}
BENCHMARK(loadScreen)->ArgName("toolkit")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

// Measures the time from the call of show() to the popup's first frame.
void openTwoButtonPopup(benchmark::State& state) {
    openScreen();
    for (auto _ : state) {
        zvui::GenericTwoButtonPopupV2::show(
            {.title = "Leave the table?", .text = "Your chips go back to your wallet.", .left = "YES", .right = "NO"});
        // The step is inside the measured time, since the popup's first frame belongs to what the
        // player waits for.
        engine::testing::step();
        // Closing the popup isn't timed. It has to happen in each iteration, or the popups would
        // pile up and later ones would open above a growing stack.
        state.PauseTiming();
        PopupManager::getInstance()->getTopPopup()->stash();
        state.ResumeTiming();
    }
    state.counters["limit_ms"] = 8;
}
BENCHMARK(openTwoButtonPopup)->Unit(benchmark::kMillisecond);

// Fills a grid of 100 tiles with 15 nodes each, 5 of them texts.
void fillGrid(benchmark::State& state) {
    Manager& manager = openScreen();
    std::string tile;
    // The 14 children and the tile itself make 15 nodes. Children 0 to 4 are texts, the other nine
    // are images.
    for (int i = 0; i < 14; ++i)
        tile += std::string("{ \"name\": \"n") + std::to_string(i) + "\", " +
                (i < 5 ? R"("type": "Text", "string": "999.9M" },)"
                       : R"("type": "ImageView", "image": "ui/golden_coin.png" },)");
    writeScene(
        "grid.csb",
        R"({ "root": { "children": [ { "type": "ScrollView", "name": "scroll_view", "size": [800, 400], "children": [
        { "type": "Widget", "name": "sample_tile", "size": [200, 100], "children": [)" +
            tile + "] } ] } ] } }");
    const auto root = ZvUI::createNodeFromTessel("grid.csb");
    manager.getScene()->addChild(root);
    auto* grid = ZvBaseControllerNode::findOrAdd<ZvScrollViewControllerNode>(root);
    // The three callbacks have to agree: 25 rows of 4 columns hold exactly the 100 tiles.
    grid->numberOfTilesCallback = [] { return 100; };
    grid->numberOfRowsCallback = [] { return 25; };
    grid->numberOfColumnsCallback = [] { return 4; };
    // Writes the index of the tile into its first text, n0, so filling a tile includes changing a
    // text.
    grid->populateTileCallback = [](engine::Node* filled, int index) {
        ZvUI::setuiTextRecursive(filled, "n0", std::to_string(index));
    };
    for (auto _ : state)
        grid->repopulateTiles();
    // The manager's scene is shared by all benchmarks here, so without this the grid would remain
    // in it for those that run later.
    root->removeFromParent();
    state.counters["limit_ms"] = 40;
}
BENCHMARK(fillGrid)->Unit(benchmark::kMillisecond);

// Runs the frames of a screen with 30 cards, 20 countdowns and 10 idle controllers.
void restingScreen(benchmark::State& state) {
    Manager& manager = openScreen();
    const auto root = engine::Node::create();
    manager.getScene()->addChild(root);
    for (int i = 0; i < 30; ++i) {
        const auto card = CardSprite::create(i + 1);
        // The cards go to their final place at once, since the screen is to be at rest when the
        // loop begins.
        card->setfinalScale(1);
        card->moveToFinalTransformInstantly();
        root->addChild(card);
    }
    for (int i = 0; i < 20; ++i) {
        const auto text = engine::Text::create("00:00:00");
        text->addChild(ZvTimerControllerNode::create(100'000, nullptr, false));
        root->addChild(text);
    }
    for (int i = 0; i < 10; ++i) {
        const auto holder = engine::Node::create();
        holder->addChild(ZvSampleNodeController::create());
        root->addChild(holder);
    }
    // One iteration is one frame of 1/60 second. The clocks move first, so the actions and the
    // scheduler already see the new time. Nothing is drawn, so the figure covers only the updates.
    for (auto _ : state) {
        engine::testing::moveClocks(1.0 / 60);
        engine::ActionRunner::instance().tick(1.f / 60);
        engine::scheduler().tick(1.f / 60);
    }
    root->removeFromParent();
    state.counters["limit_us"] = 100;
}
BENCHMARK(restingScreen)->Unit(benchmark::kMicrosecond);

} // namespace
