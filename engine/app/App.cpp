#include "engine/app/App.h"

#include "engine/actions/ActionRunner.h"
#include "engine/actions/Scheduler.h"
#include "engine/app/Scene.h"
#include "engine/app/SteppedClock.h"
#include "engine/app/Window.h"
#include "engine/core/Core.h"
#include "engine/device/Device.h"
#include "engine/drawing/Renderer.h"
#include "engine/drawing/Textures.h"
#include "engine/input/TouchDispatcher.h"
#include "engine/sound/Sound.h"

#include <SDL.h>

namespace engine {

namespace {

// In seconds. A frame that takes longer was probably building a screen. It counts as 1/60 s, so that new animations
// don't skip their beginning. If the next frame takes as long, the machine is slow and the real time counts.
constexpr double longFrame = 0.1;

// After this many frames without a visible change, the game advances in larger steps (restingStep, in seconds) until
// there is input or a posted task.
constexpr int framesBeforeRest = 6;
constexpr double restingStep = 0.05;

// If there is no graphics card, decorations advance only in steps of decorationStep (in seconds) once this many
// microseconds have passed without input. Everything else always advances in each frame.
constexpr int64_t timeBeforeCalm = 5'000'000;
constexpr double decorationStep = 1.0 / 30;

// The highest speed of setFastTime(), relative to real time. The limit lets other threads keep up, such as the game
// servers.
constexpr double fastestTime = 16;

// Longest wait for App::canQuit(), in microseconds.
constexpr int64_t longestQuit = 1'000'000;

struct AppEvent {
    int id;
    std::string name;
    std::function<void()> fn;
};

struct AppState {
    App* app = nullptr;
    RefPtr<Scene> scene;
    RefPtr<Scene> nextScene;
    std::vector<AppEvent> events;
    int lastEventId = 0;
    double interval = 1.0 / 60;
    int64_t frame = 0;
    // Time at which the last frame began, or 0 at the start and after a stop.
    int64_t frameStart = 0;
    bool wasLong = false;
    int unchangedFrames = 0;
    int64_t lastInput = 0;
    // Seconds that decorations have yet to advance.
    double decorationSeconds = 0;
    SteppedClock fastClock;
    bool fast = false;
    bool inBackground = false;
    // Set in the background if the app keeps the screen on when it's visible.
    bool keepsScreenOn = false;
    bool stopped = false;
    bool quitting = false;
};

// Never destroyed, since its members use singletons that could be destroyed earlier.
AppState& state() {
    static auto& one = *new AppState;
    return one;
}

void tell(const char* eventName) {
    const std::vector<AppEvent> all = state().events;
    for (const AppEvent& event : all) {
        const auto& now = state().events;
        const bool stillThere = std::any_of(now.begin(), now.end(), [&](const auto& e) { return e.id == event.id; });
        if (event.name == eventName && stillThere)
            event.fn();
    }
}

void changeScene() {
    AppState& s = state();
    if (!s.nextScene)
        return;
    const RefPtr<Scene> next = std::exchange(s.nextScene, nullptr);
    if (next == s.scene)
        return;
    if (s.scene)
        s.scene->end();
    s.scene = next;
    next->begin();
}

// Returns the seconds that this frame counts for (see longFrame).
double measure() {
    AppState& s = state();
    const int64_t now = clock().awakeMicros();
    const int64_t before = std::exchange(s.frameStart, now);
    const double passed = before == 0 ? 0 : static_cast<double>(now - before) / 1e6;
    const bool counts = before != 0 && (passed < longFrame || s.wasLong);
    s.wasLong = passed >= longFrame;
    return counts ? passed : 1.0 / 60;
}

// Returns by how many seconds decorations advance if everything else advances by this time.
double decorationTime(double seconds) {
    AppState& s = state();
    s.decorationSeconds += seconds;
    const bool isCalm = window::isDrawnInSoftware() && clock().awakeMicros() - s.lastInput >= timeBeforeCalm;
    if (isCalm && s.decorationSeconds < decorationStep - s.interval / 2)
        return 0;
    return std::exchange(s.decorationSeconds, 0);
}

// Runs actions and timelines, then updates and timers.
void moveOn(double seconds) {
    changeScene();
    const auto dt = static_cast<float>(seconds);
    const auto decorationDt = static_cast<float>(decorationTime(seconds));
    ActionRunner::instance().tick(dt, decorationDt);
    scheduler().tick(dt, decorationDt);
}

// Runs a frame in real time. While nothing changes on the screen, frames are skipped until there is input, a posted
// task or the resting step is over.
void runFrameIfDue() {
    const AppState& s = state();
    if (s.unchangedFrames < framesBeforeRest) {
        runFrame(measure());
        return;
    }
    const bool cameIn = window::hasInput() || hasMainThreadTasks();
    const double rested = static_cast<double>(clock().awakeMicros() - s.frameStart) / 1e6;
    if (!cameIn && rested < restingStep - s.interval / 2)
        return;
    double passed = measure();
    // First advance the scene by the time that was skipped. Otherwise, animations started by the input would miss their
    // beginning.
    if (cameIn && passed > s.interval) {
        moveOn(passed - s.interval);
        passed = s.interval;
    }
    runFrame(passed);
}

} // namespace

bool launchApp(App& app) {
    becomeMainThread();
    state().app = &app;
    state().quitting = false;
    return app.onLaunch();
}

int runApp(App& app) {
    AppState& s = state();
    if (!launchApp(app))
        return 1;

    s.frameStart = 0;
    while (!s.quitting)
        runTurn();

    enterBackground();
    const int64_t end = clock().awakeMicros() + longestQuit;
    do {
        runMainThreadTasks();
        if (app.canQuit())
            break;
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        if (s.fast)
            s.fastClock.move(0.001);
    } while (clock().awakeMicros() < end);

    // Release the scenes now. Their nodes own threads and connections, which must end before the singletons are
    // destroyed.
    s.nextScene = nullptr;
    if (s.scene)
        s.scene->end();
    s.scene = nullptr;
    s.app = nullptr;
    return 0;
}

void runTurn() {
    AppState& s = state();
    if (s.fast) {
        const auto due = std::chrono::steady_clock::now() + std::chrono::duration<double>(s.interval / fastestTime);
        s.fastClock.move(s.interval);
        if (s.stopped)
            runWithoutFrame();
        else
            runFrame(s.interval);
        std::this_thread::sleep_until(due);
    } else if (s.stopped) {
        runWithoutFrame();
        // Wake up rarely, to save the battery. Posted tasks and the return to the app come this much later.
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
    } else {
        const int64_t due = clock().awakeMicros() + static_cast<int64_t>(s.interval * 1e6);
        runFrameIfDue();
        const int64_t left = due - clock().awakeMicros();
        if (left > 0)
            std::this_thread::sleep_for(std::chrono::microseconds(left));
    }
}

void App::onCloseWindow() {
    quit();
}

void closeWindow() {
    const AppState& s = state();
    // The player wouldn't see a question in a minimised window.
    if (s.app && !s.stopped)
        s.app->onCloseWindow();
    else
        quit();
}

void enterBackground() {
    AppState& s = state();
    if (!s.app || std::exchange(s.inBackground, true))
        return;
    sound::pauseAll();
    // A phone's system does this automatically, but a desktop would never turn off or lock its screen.
    s.keepsScreenOn = SDL_IsScreenSaverEnabled() == SDL_FALSE;
    keepScreenOn(false);
    s.app->onEnterBackground();
    tell(eventBackground);
    // The system first ends the apps that take the most memory.
    purgeUnusedTextures();
}

void enterForeground() {
    AppState& s = state();
    if (!s.app || !std::exchange(s.inBackground, false))
        return;
    sound::resumeAll();
    keepScreenOn(s.keepsScreenOn);
    s.app->onEnterForeground();
    tell(eventForeground);
}

int onAppEvent(const std::string& name, std::function<void()> fn) {
    if (!fn)
        return 0;
    state().events.push_back({++state().lastEventId, name, std::move(fn)});
    return state().lastEventId;
}

void removeAppEvent(int id) {
    std::erase_if(state().events, [id](const AppEvent& event) { return event.id == id; });
}

void showScene(const RefPtr<Scene>& scene) {
    if (scene)
        state().nextScene = scene;
}

Scene* runningScene() {
    return state().scene;
}

bool isSceneLeft() {
    const AppState& s = state();
    return s.nextScene && s.nextScene != s.scene;
}

void setFrameInterval(double seconds) {
    state().interval = std::max(seconds, 0.001);
}

void setFastTime(bool fast) {
    AppState& s = state();
    if (s.fast == fast)
        return;
    s.fast = fast;
    s.fastClock.wall = clock().wallMicros();
    s.fastClock.awake = clock().awakeMicros();
    s.fastClock.boot = clock().bootMicros();
    setClock(fast ? &s.fastClock : nullptr);
}

void stopLoop() {
    state().stopped = true;
}

void startLoop() {
    state().stopped = false;
}

bool isLoopStopped() {
    return state().stopped;
}

void quit() {
    state().quitting = true;
}

bool isQuitting() {
    return state().quitting;
}

void runFrame(double seconds) {
    ++state().frame;
    clock().setFrameSeconds(seconds);
    changeScene();
    runMainThreadTasks();
    if (window::readInput())
        state().lastInput = clock().awakeMicros();
    TouchDispatcher::instance().tellMoves();
    moveOn(seconds);
    drawFrame();
}

void drawFrame(bool shown) {
    ActionRunner::instance().beforeDrawing();
    Renderer& renderer = Renderer::instance();
    // Without a display, draw only frames whose pixels will be read (`shown` is false). No display limits the speed, so
    // other frames would pile up in the driver.
    const RefPtr<Scene> scene = state().scene;
    do {
        renderer.beginFrame(!shown || window::isSeen());
        if (scene)
            scene->visit();
    } while (renderer.mustRepeat());
    const bool wasDrawn = renderer.isDrawing();
    const bool isNew = renderer.endFrame(shown);
    if (isNew && shown)
        window::present(renderer.drawnPixels());
    state().unchangedFrames = wasDrawn && !isNew ? state().unchangedFrames + 1 : 0;
}

void runWithoutFrame() {
    runMainThreadTasks();
    window::readInput();
    state().frameStart = 0;
}

int64_t frameNumber() {
    return state().frame;
}

} // namespace engine
