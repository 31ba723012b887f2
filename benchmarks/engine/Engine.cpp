/*
 * Builds scenes of several hundred nodes in a view of the engine and times a frame, loading a
 * scene file and finding a node by name. For the frame, the program's operator new is replaced by
 * one that counts, so the benchmark also shows how many allocations a frame makes. The
 * rasteriser's work is kept out of the time of a frame, because that runs on the processor here.
 */
#include "engine/actions/ActionRunner.h"
#include "engine/actions/Actions.h"
#include "engine/actions/Scheduler.h"
#include "engine/app/Scene.h"
#include "engine/drawing/Renderer.h"
#include "engine/drawing/Sprite.h"
#include "engine/files/Files.h"
#include "engine/scenefile/SceneFile.h"
#include "engine/testing/Testing.h"
#include "engine/widgets/Text.h"

#include <GLES2/gl2.h>
#include <benchmark/benchmark.h>

// Measures the engine's work that every screen depends on: frames, scene files and look-ups. The counter "limit_us"
// shows the limit of each time.

using namespace engine;

namespace {

// Atomic, because operator new may be called from several threads at once. It is initialised at
// compile time, so it can already count allocations made before main().
std::atomic<int64_t> allocations{0};

void openScreen() {
    // With this setting, Mesa's rasteriser works only in glFinish, which isn't measured.
    setenv("LP_NUM_THREADS", "0", 0);
    // The variable has to be set before the view is created, since it configures the rasteriser.
    // The last argument of setenv() keeps a value that the environment already has.
    testing::startTest();
    createView("benchmark", {0, 0, 1266, 585});
    setDesignSize({1040, 608});
}

// Creates 500 nodes: 200 sprites with 4 different pictures, 60 texts, and groups and empty nodes.
RefPtr<Scene> busyScene(bool moving) {
    auto scene = Scene::create();
    const char* pictures[] = {"s1", "h5", "d12", "c9"};
    // Numbers the nodes across all groups. The 20 groups of 24 nodes get the names node_0 to
    // node_479, and with the 20 panels this makes 500 nodes below the scene.
    int count = 0;
    for (int group = 0; group < 20; ++group) {
        const auto panel = Node::create();
        const int row = group / 5;
        panel->setPosition(static_cast<float>(group % 5) * 200, static_cast<float>(row) * 150);
        scene->addChild(panel);
        for (int i = 0; i < 24; ++i) {
            RefPtr<Node> node;
            if (i < 10) {
                // The five groups of a row share a picture: groups 0 to 4 use the first, groups 15
                // to 19 the last.
                node = Sprite::create(std::string("csd_resources/ui/cards/") + pictures[group / 5] + ".png");
                node->setScale(0.3f);
            } else if (i < 13) {
                node = Text::create("Player " + std::to_string(count), "", 18);
            } else {
                node = Node::create();
            }
            node->setName("node_" + std::to_string(count));
            node->setPosition(static_cast<float>(i) * 8, 60);
            panel->addChild(node);
            // Moves every tenth node, 48 in all. The two moves cancel each other out, so a node
            // returns to its place every two seconds and the scene stays the same however long the
            // benchmark runs.
            if (moving && count % 10 == 0)
                node->run(forever(sequence(moveBy(1, {50, 0}), moveBy(1, {-50, 0}))));
            ++count;
        }
    }
    return scene;
}

// Measures a whole frame without the rasteriser, since a graphics card would do that part.
void frame(benchmark::State& state) {
    openScreen();
    const bool moving = state.range(0) != 0;
    showScene(busyScene(moving));
    // Lets the scene run before the counting starts, so that work done only in the first frames
    // doesn't count.
    testing::advance(1);
    const int64_t before = allocations;
    for (auto _ : state) {
        const auto start = std::chrono::steady_clock::now();
        ActionRunner::instance().tick(1.f / 60);
        scheduler().tick(1.f / 60);
        drawFrame(false);
        state.SetIterationTime(std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
        // The rasteriser does its work here, after the time was taken. Without this call in each
        // iteration, the work would pile up and could fall into the measured part of a later
        // frame.
        glFinish();
    }
    // The flag makes the library divide by the number of iterations, so the counter shows the
    // allocations of one frame.
    state.counters["allocations"] =
        benchmark::Counter(static_cast<double>(allocations - before), benchmark::Counter::kAvgIterations);
    state.counters["draw_calls"] = Renderer::instance().drawCalls();
    state.counters["limit_us"] = 1500;
}
BENCHMARK(frame)->ArgName("moving")->Arg(0)->Arg(1)->UseManualTime()->Unit(benchmark::kMicrosecond);

// Loads 200 nodes whose pictures are in the cache.
void loadSceneFile(benchmark::State& state) {
    openScreen();
    files::addSearchPath(files::writablePath());
    std::string text = "{ \"root\": { \"name\": \"root\", \"size\": [1040, 608], \"children\": [\n";
    const char* kinds[] = {
        R"("type": "ImageView", "image": "csd_resources/ui/cards/s1.png", "scale": 0.5)",
        R"("type": "Text", "string": "2,500,000", "fontSize": 24, "color": "#ffc233")",
        R"("type": "Button", "image": "csd_resources/ui/cards/h1.png", "title": "Play", "titleSize": 26)",
        R"("size": [100, 50], "opacity": 200)",
    };
    // The four kinds take turns, which gives 50 images, 50 texts, 50 buttons and 49 plain nodes,
    // and the root is the 200th node. The entries all end with a comma, so the parser has to
    // accept one before the closing bracket.
    for (int i = 0; i < 199; ++i)
        text += std::string("  { ") + kinds[i % 4] + ", \"name\": \"node_" + std::to_string(i) + "\", \"position\": [" +
                std::to_string(i * 5) + ", 300] },\n";
    files::writeText("busy.csb", text + "] } }");
    const bool parsed = state.range(0) != 0;
    // Loads the file once before the loop, so that even the first measured load finds the pictures
    // in the cache.
    benchmark::DoNotOptimize(SceneFile::load("busy.csb"));
    for (auto _ : state) {
        // With the argument 0, the cache of scene files is emptied before each load, so the time
        // includes reading and parsing the text. With 1, the load uses the parsed file from the
        // cache.
        if (!parsed)
            SceneFile::clearCache();
        benchmark::DoNotOptimize(SceneFile::load("busy.csb"));
    }
    state.counters["limit_us"] = 3000;
}
BENCHMARK(loadSceneFile)->ArgName("parsed")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

// Finds the last of 500 nodes by its name.
void lookUp(benchmark::State& state) {
    openScreen();
    const auto scene = busyScene(false);
    for (auto _ : state) {
        Node* found = nullptr;
        // The name is that of the last node that busyScene() creates, so a search in the order of
        // creation has to pass all the others. Without a match, found stays null and the benchmark
        // reports an error.
        scene->find("//node_479", [&found](Node* node) {
            found = node;
            return true;
        });
        if (!found)
            state.SkipWithError("not found");
    }
    state.counters["limit_us"] = 10;
}
BENCHMARK(lookUp)->Unit(benchmark::kMicrosecond);

} // namespace

// Replaces the program's operator new, to count the allocations.
__attribute__((noinline)) void* operator new(size_t size) {
    // The standard operator new[] calls this function, so arrays are counted as well. Direct calls
    // of malloc() and allocations of types with extended alignment aren't.
    ++allocations;
    if (void* memory = std::malloc(size))
        return memory;
    throw std::bad_alloc();
}
// Memory from the operator new above comes from malloc(), so both forms of delete have to return
// it with free().
__attribute__((noinline)) void operator delete(void* memory) noexcept {
    std::free(memory);
}
__attribute__((noinline)) void operator delete(void* memory, size_t) noexcept {
    std::free(memory);
}

BENCHMARK_MAIN();
