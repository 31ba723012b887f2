/*
 * Launches the real game once per process, steps it frame by frame to the sign-in, then reuses
 * that running game to time the lobby and the settings popup. The shared state sits in a static
 * Launch object, created by whichever benchmark asks first, so a filtered run works too.
 * launchToSignIn merely reports figures recorded during that construction. The other benchmarks
 * switch to the lobby themselves and run frames without waiting for real time. Limits are printed
 * as counters next to the results and are not compared with them here.
 */
#include "Classes/lobby/MainMenuLayer.h"
#include "Classes/platform/SettingsPopupMain.h"
#include "Classes/shell/GameApp.h"
#include "Classes/shell/SceneManager.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/SceneEnum.h"
#include "cmake/Places.h"
#include "desktop/AppBackend.h"
#include "desktop/JavaSide.h"
#include "engine/files/Files.h"

#include <benchmark/benchmark.h>

// Measures how long a player waits for the sign-in and for the lobby, and what the lobby costs. Prints the figures with
// their limits. The game is launched once, in real time and with its backend, as on a new device.
namespace {

using Clock = std::chrono::steady_clock;

double millisSince(Clock::time_point start) {
    return std::chrono::duration<double, std::milli>(Clock::now() - start).count();
}

// Runs one frame and waits for the rest of its sixtieth of a second. Returns how many milliseconds the frame took.
double playFrame() {
    // The wait is counted from the start of the frame, not from its end. A frame of 5 ms sleeps
    // for about 11.7 ms, and one of 20 ms doesn't sleep at all.
    const auto start = Clock::now();
    engine::runFrame(1.0 / 60);
    const double taken = millisSince(start);
    std::this_thread::sleep_until(start + std::chrono::microseconds(16'667));
    return taken;
}

struct Launch {
    Launch() {
        // mkdtemp replaces the six X in place, so the string must be writable.
        std::string directory = (std::filesystem::temp_directory_path() / "marigold-launch-XXXXXX").string();
        engine::files::setWritablePath(mkdtemp(directory.data()));
        engine::files::setPackagePath(inSource("/assets"));
        engine::files::addSearchPath(inBuild("/assets"));
        desktop::answerForJava();
        backend.emplace().start();

        // The clock starts after the files and the backend are set up, so their cost isn't part of
        // untilSignIn.
        const auto start = Clock::now();
        engine::launchApp(app);
        while (SceneManager::getInst()->getCurrentScene() != SceneEnum::LOGIN)
            longestFrame = std::max(longestFrame, playFrame());
        // The loop stops as soon as the scene is LOGIN. One more frame runs with that scene before
        // the clock stops.
        longestFrame = std::max(longestFrame, playFrame());
        untilSignIn = millisSince(start);
    }
    ~Launch() { std::filesystem::remove_all(engine::files::writablePath()); }

    static Launch& once() {
        static Launch launch;
        return launch;
    }

    GameApp app;
    std::optional<desktop::AppBackend> backend;
    double untilSignIn = 0;
    double longestFrame = 0;
};

void launchToSignIn(benchmark::State& state) {
    const Launch& launch = Launch::once();
    // Nothing is launched in this loop. It hands over the recorded time, in seconds, which is why
    // the benchmark has one iteration and manual time.
    for (auto _ : state)
        state.SetIterationTime(launch.untilSignIn / 1000);
    state.counters["limit_ms"] = 3500;
    state.counters["longest_frame_ms"] = launch.longestFrame;
    state.counters["longest_frame_limit_ms"] = 100;
}
BENCHMARK(launchToSignIn)->UseManualTime()->Iterations(1)->Unit(benchmark::kMillisecond);

void openLobby(benchmark::State& state) {
    Launch::once();
    for (auto _ : state) {
        SceneManager::getInst()->changeScene(SceneEnum::MAIN_MENU);
        engine::runFrame(1.0 / 60);
    }
    state.counters["limit_ms"] = 150;
}
BENCHMARK(openLobby)->Unit(benchmark::kMillisecond);

void updateLobby(benchmark::State& state) {
    Launch::once();
    SceneManager::getInst()->changeScene(SceneEnum::MAIN_MENU);
    engine::runFrame(1.0 / 60);
    MainMenuLayer* lobby = SceneManager::getInst()->getMainMenuLayer();
    // Run ten seconds before measuring, to skip everything that happens only once.
    for (int i = 0; i < 600; ++i)
        lobby->update(1.0f / 60);
    // Calls only the layer's own update, so the rest of a frame isn't in the figure.
    for (auto _ : state)
        lobby->update(1.0f / 60);
    state.counters["limit_us"] = 50;
}
BENCHMARK(updateLobby)->Unit(benchmark::kMicrosecond);

void refreshLobby(benchmark::State& state) {
    Launch::once();
    SceneManager::getInst()->changeScene(SceneEnum::MAIN_MENU);
    engine::runFrame(1.0 / 60);
    for (auto _ : state)
        SceneManager::getInst()->getMainMenuLayer()->updateUIElements();
    state.counters["limit_us"] = 1000;
}
BENCHMARK(refreshLobby)->Unit(benchmark::kMicrosecond);

void openSettings(benchmark::State& state) {
    Launch::once();
    SceneManager::getInst()->changeScene(SceneEnum::MAIN_MENU);
    engine::runFrame(1.0 / 60);
    for (auto _ : state) {
        const auto popup = SettingsPopupMain::show();
        engine::runFrame(1.0 / 60);
        // Only opening and the first frame count. Removing the popup, and the frame after that,
        // are left out.
        state.PauseTiming();
        PopupManager::getInstance()->removePopup(popup);
        engine::runFrame(1.0 / 60);
        state.ResumeTiming();
    }
    state.counters["limit_ms"] = 50;
}
BENCHMARK(openSettings)->Unit(benchmark::kMillisecond);

} // namespace

BENCHMARK_MAIN();
