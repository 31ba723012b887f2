#include "Classes/shell/GameApp.h"
#include "cmake/Places.h"
#include "desktop/AppBackend.h"
#include "desktop/JavaSide.h"
#include "desktop/Ports.h"
#include "desktop/StartingWallet.h"
#include "desktop/Walk.h"
#include "engine/app/Window.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"

#include <GLES2/gl2.h>
#include <benchmark/benchmark.h>

#include <ctime>

// Measures what each screen costs while nobody touches it, and the longest frame on the way there and back. The game
// runs in real time and draws every frame in software, as on a machine without a graphics card. Prints the figures with
// their limits.
//
// All times are processor time per second of the game, so that other programs hardly matter. One run visits the screens
// one after the other. Don't use a filter, since most screens can only be reached after the ones before them.
namespace {

constexpr int framesASecond = 60;
constexpr int settleSeconds = 4;
constexpr int restSeconds = 3;

struct Screen {
    const char* name;
    // The steps of a walk (see desktop/Walk.h) that leads to this screen, and of one that leads back.
    std::string there;
    std::string back;
    double coresLimit;
    double frameLimit = 16;
};

const Screen screens[] = {
    {"sign_in", "wait for as_guest", "", 0.01},
    {"lobby", "tap as_guest\nwait for coin_label\nclear", "", 1.5, 33},
    {"shop", "tap get_chips_button get_chips_button_sale until panel_chips", "tap close_button\nwait gone panel_chips",
     0.02},
    {"friends", "tap social_node/button\nwait for requests_tab", "tap close_button\nwait gone requests_tab", 0.02},
    {"calendar", "tap daily_bonus_node/button\nwait for close_button", "tap close_button\nwait gone close_button",
     0.02},
    {"settings", "tap settings_button\nwait for german_check_box", "tap close_button\nwait gone german_check_box",
     0.15},
    {"profile", "tap profile_panel_button\nwait for top_panel", "tap close_button\nwait gone top_panel", 0.15},
    {"inbox", "tap inbox_button\nwait for close_button", "tap close_button\nwait gone close_button", 0.15},
    {"wheel", "tap wheel_node/button\nwait for button_spin", "tap close_button\nwait gone button_spin", 0.15},
    {"piggy_bank", "tap piggy_panel/button\nwait for close_button", "tap close_button\nwait gone close_button", 0.15},
    {"quests", "tap quest_node/button\nwait for go_button", "tap close_button\nwait gone go_button", 0.9},
    {"leagues", "tap fame_bg_button\nwait for sublevel_highlight_node",
     "tap close_button\nwait gone sublevel_highlight_node", 0.9},
    {"map",
     "tap SAGAMAP\nwait for ok_button\nwait 1\ntap ok_button until \"~Collect and travel on\"\nwait 0.5\n"
     "tap ok_button\nwait 1",
     "tap close_button\nwait 2\nback\nwait for coin_label\nclear", 1.5, 33},
    {"buy_in", "scroll scroll_view until TRELLANO\ntap TRELLANO\nwait for ok", "", 0.15},
    {"table", "tap ok\nwait for fold 60",
     "tap settings_button\ntap exit_to_lobby\ntap left_button\nwait for coin_label", 1.5, 33},
};

double seconds(clockid_t clock) {
    timespec time{};
    clock_gettime(clock, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
}

// Runs a sixtieth of a second of the game. Returns for how many milliseconds the main thread worked.
double playFrame() {
    const double before = seconds(CLOCK_THREAD_CPUTIME_ID);
    engine::runTurn();
    // Wait for the picture, as a real window does. Otherwise the driver collects frames, which takes gigabytes.
    glFinish();
    return (seconds(CLOCK_THREAD_CPUTIME_ID) - before) * 1000;
}

double playFor(int time) {
    double longest = 0;
    for (int frame = 0; frame < time * framesASecond; ++frame)
        longest = std::max(longest, playFrame());
    return longest;
}

struct Game {
    Game() {
        std::string directory = (std::filesystem::temp_directory_path() / "marigold-screens-XXXXXX").string();
        engine::files::setWritablePath(mkdtemp(directory.data()));
        engine::setLogFile(engine::files::writablePath() + "marigold.log");
        engine::files::setPackagePath(inSource("/assets"));
        engine::files::addSearchPath(inBuild("/assets"));
        desktop::takeOwnPorts();
        desktop::answerForJava();
        backend.emplace().start();
        engine::window::setSeen(true);
        engine::launchApp(app);
        wallet.emplace(std::vector<std::pair<ECurrency, int64_t>>{
            {ECurrency::COIN, 5'000'000}, {ECurrency::GEMS, 20}, {ECurrency::XP, 60}});
    }
    ~Game() { std::filesystem::remove_all(engine::files::writablePath()); }

    static Game& once() {
        static Game game;
        return game;
    }

    // Returns the longest frame in milliseconds, or a negative number if the walk failed.
    double go(const std::string& steps) {
        if (steps.empty())
            return 0;
        const std::string file = engine::files::writablePath() + "steps.walk";
        engine::files::writeText(file, steps);
        desktop::Walk walk(file);
        walk.start();
        double longest = 0;
        while (!walk.isOver())
            longest = std::max(longest, playFrame());
        return walk.passed() ? longest : -1;
    }

    GameApp app;
    std::optional<desktop::AppBackend> backend;
    std::optional<desktop::StartingWallet> wallet;
};

void rest(benchmark::State& state, const Screen& screen) {
    Game& game = Game::once();
    const double there = game.go(screen.there);
    const double opening = playFor(settleSeconds);
    const int64_t shown = engine::window::shownFrames();
    const double work = seconds(CLOCK_PROCESS_CPUTIME_ID);
    for (auto _ : state) {
        playFor(restSeconds);
        state.SetIterationTime(restSeconds);
    }
    state.counters["shown_a_second"] = static_cast<double>(engine::window::shownFrames() - shown) / restSeconds;
    state.counters["cores"] = (seconds(CLOCK_PROCESS_CPUTIME_ID) - work) / restSeconds;
    state.counters["cores_limit"] = screen.coresLimit;
    const double back = game.go(screen.back);
    if (there < 0 || back < 0)
        state.SkipWithError("the way is blocked");
    state.counters["frame_ms"] = std::max({there, opening, back});
    state.counters["frame_limit_ms"] = screen.frameLimit;
}

} // namespace

int main(int argc, char** argv) {
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    setenv("SDL_AUDIODRIVER", "dummy", 0);
    benchmark::Initialize(&argc, argv);
    for (const Screen& screen : screens)
        benchmark::RegisterBenchmark(screen.name, rest, screen)->Iterations(1)->UseManualTime();
    benchmark::RunSpecifiedBenchmarks();
    return 0;
}
