/*
 * Times how fast the inbox lists its messages and how long four popups take to open, in a lobby
 * whose HTTP requests are answered locally. Lobby launches the game once per process and places an
 * inbox config that is written as JSON text. getAllTileSpecs queries that inbox directly. The
 * template show takes a function for each popup, calls it once untimed, and reopens the lobby
 * before each timed call.
 */
#include "Classes/rewards/DailyBonusPopup.h"
#include "Classes/rewards/GameSpecificInboxTileActionHandler.h"
#include "Classes/rewards/InboxFeatureDataManager.h"
#include "Classes/rewards/InboxFeatureUIHelper.h"
#include "Classes/rewards/SecretGiftPopupV2.h"
#include "Classes/rewards/SpinWheelPopupV3.h"
#include "Classes/shell/GameApp.h"
#include "Classes/shell/SceneManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/ui_core/SceneEnum.h"
#include "cmake/Places.h"
#include "desktop/Ports.h"
#include "engine/files/Files.h"
#include "engine/http/HttpClient.h"
#include "engine/testing/Testing.h"
#include "tests/rewards/PlacedConfig.h"
#include "zvui/GenericTwoButtonPopupV2.h"

#include <benchmark/benchmark.h>

// Measures what the lobby asks for all the time, and how long a player waits for a popup. Prints the figures with their
// limits.
namespace {

// Used both to build the inbox and to check that it was read completely.
constexpr int messages = 100;

std::string inbox() {
    std::string text = R"({"isActive": true, "strConfigMap": {}, "numberConfigMap": {}, "floatConfigMap": {},
        "boolConfigMap": {}, "numberConfigList1": [], "numberConfigList2": [])";
    // Each bound brings its own leading comma, as the text so far ends without one. The first
    // adds: , "startTime": -1
    for (const char* bound : {"startTime", "endTime", "minAppVersion", "maxAppVersion", "minCurrency0", "maxCurrency0",
                              "minCurrency1", "maxCurrency1", "minCurrency2", "maxCurrency2"})
        text += std::string(", \"") + bound + "\": -1";
    text += R"(, "inbox_tile_specs": [)";
    // A comma goes before each message but the first, and the index makes the IDs distinct:
    // message_0 to message_99.
    for (int i = 0; i < messages; ++i)
        text += std::string(i == 0 ? "" : ",") + R"({"uniqueID": "message_)" + std::to_string(i) +
                R"(", "tileType": 10, "title": "Title", "message": "Message", "buttonText": "Collect",
                    "rewards": [{"type": 0, "prizeID": 0, "amount": 500}]})";
    // Closes the list of messages and the object opened at the top.
    return text + "]}";
}

// The lobby of a game without a network.
struct Lobby {
    Lobby() {
        engine::testing::startTest();
        engine::files::addSearchPath(inBuild("/assets"));
        desktop::takeOwnPorts();
        // Set before the launch, so that requests made while launching get this answer as well.
        engine::http().setAnswer([](const engine::RefPtr<engine::HttpRequest>& request) {
            return engine::make<engine::HttpResponse>(request, -1);
        });
        engine::testing::launch(app);
        engine::testing::step();
        AppConfig::Ins().setValueForKey("server_unix_timestamp", "1700000000000");
        GameSpecificInboxTileActionHandler::createInstance();
        InboxFeatureDataManager::getInstance().init();
        placeConfig(ECDNConfigType::INBOX_CONFIG, inbox());
        open();
    }

    // Static, so that show can return to the lobby without having the Lobby object.
    static void open() {
        SceneManager::getInst()->changeScene(SceneEnum::MAIN_MENU);
        engine::testing::step();
    }
    static void once() { static Lobby lobby; }

    // As a member it's constructed before the constructor's body, which launches it.
    GameApp app{{1040, 608}};
};

void getAllTileSpecs(benchmark::State& state) {
    Lobby::once();
    // With fewer messages the figure would look too good. After SkipWithError the loop below
    // doesn't run.
    if (InboxFeatureDataManager::getInstance().getAllTileSpecs().size() != messages)
        state.SkipWithError("not all messages are listed");
    // DoNotOptimize keeps the compiler from dropping a result that nobody reads.
    for (auto _ : state)
        benchmark::DoNotOptimize(InboxFeatureDataManager::getInstance().getAllTileSpecs());
    state.counters["limit_ms"] = 0.3;
}
BENCHMARK(getAllTileSpecs)->Unit(benchmark::kMillisecond);

template <typename Fn>
void show(benchmark::State& state, Fn fn) {
    Lobby::once();
    // Call it once before measuring, since the first time loads the pictures.
    fn();
    engine::testing::step();
    for (auto _ : state) {
        state.PauseTiming();
        Lobby::open();
        state.ResumeTiming();
        // Only the call that shows the popup is timed, without a frame after it.
        benchmark::DoNotOptimize(fn());
    }
    state.counters["limit_ms"] = 20;
}
// The second argument becomes part of the benchmark's name, as in show/wheel, and the lambda is
// passed as fn.
BENCHMARK_CAPTURE(show, wheel, [] { return SpinWheelPopupV3::show(); })->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(show, calendar, [] { return DailyBonusPopup::show(); })->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(show, secret_gift, [] { return SecretGiftPopupV2::show(); })->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(show, inbox, [] {
    return InboxFeatureUIHelper::getInstance().showMainPopup();
})->Unit(benchmark::kMillisecond);

} // namespace

BENCHMARK_MAIN();
