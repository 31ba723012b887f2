#include "Classes/shell/GameApp.h"
#include "Classes/shell/SceneManager.h"
#include "Classes/world_tour/SagaMapConfig.h"
#include "Classes/world_tour/SagaMapLocationInfo.h"
#include "Classes/world_tour/SagaMapManager.h"
#include "Classes/world_tour/UserSagaMapLocationInfo.h"
#include "Classes/world_tour/UserSagaMapLocationManager.h"
#include "Classes/world_tour/WorldTourPopup.h"
#include "app_core/content/GenericFeatureConfigManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/ui_core/SceneEnum.h"
#include "backend/Content.h"
#include "cmake/Places.h"
#include "desktop/JavaSide.h"
#include "engine/files/Files.h"
#include "engine/http/HttpClient.h"
#include "engine/http/HttpRequest.h"

#include <benchmark/benchmark.h>

// Measures how long a player waits for the map, and what it costs while they look at it. Prints the figures with their
// limits.
namespace {

constexpr int64_t now = 1'700'000'000;

SagaMapManager& tour() {
    return SagaMapManager::getInstance();
}

void runUntil(const std::function<bool()>& done) {
    while (!done())
        engine::runFrame(1.0 / 60);
}

// Opens the lobby of a player in the middle of the tour, with all packages on the device.
void enterLobby() {
    static GameApp app;
    [[maybe_unused]] static const bool once = [] {
        std::string directory = (std::filesystem::temp_directory_path() / "marigold-tour-XXXXXX").string();
        engine::files::setWritablePath(mkdtemp(directory.data()));
        engine::files::setPackagePath(inSource("/assets"));
        engine::files::addSearchPath(inBuild("/assets"));
        engine::files::addSearchPath(inSource("/backend/content/files"));
        desktop::answerForJava();
        backend::Content content(inSource("/backend/content"), [] { return std::string("http://127.0.0.1:1"); });
        engine::http().setAnswer([map = content.json("features/SAGA_MAP.json").value_or("")](
                                     const engine::RefPtr<engine::HttpRequest>& request) {
            const bool asksForTour = request->url().find("featureName=SAGA_MAP") != std::string::npos;
            const bool asksForRecords = request->url().find("getAllUserSagmapLocationInfos") != std::string::npos;
            return engine::make<engine::HttpResponse>(request, 200, asksForTour ? map : asksForRecords ? "[]" : "{}");
        });
        engine::launchApp(app);
        AppConfig::Ins().setValueForKey("server_unix_timestamp", std::to_string(now * 1000));
        GameUserPreferences::Inst().setInt64ForKey(GameUserPreferencesKeys::KEY_USER_ID_V2, 5);
        GameUserPreferences::Inst().incrementNumOfTimesSagamapPopupSeen();
        engine::runFrame(1.0 / 60);
        tour();
        GenericFeatureConfigManager::getInstance().fetchFeatureConfig(EAppFeature::SAGA_MAP);
        runUntil([] { return UserSagaMapLocationManager::getInstance().isUserDataReady(); });
        for (const int64_t id : {int64_t{4}, tour().getConfig()->locationInfos.back()->locationId})
            UserSagaMapLocationManager::getInstance().setUserLocation(
                std::make_shared<UserSagaMapLocationInfo>(1, 5, id, ESagaMapLocationType::PATH, 20, now * 2,
                                                          ESagaMapUserLocationState::UNLOCKED, 0),
                false);
        SceneManager::getInst()->changeScene(SceneEnum::MAIN_MENU);
        engine::runFrame(1.0 / 60);
        return true;
    }();
}

// Measures the time until the player sees the map, with loaded pictures: at most 50 ms.
void openMap(benchmark::State& state) {
    enterLobby();
    // Open it once before measuring, since the first time loads the pictures.
    WorldTourPopup::show()->close(false);
    engine::runFrame(1.0 / 60);
    for (auto _ : state) {
        const auto start = std::chrono::steady_clock::now();
        const auto map = WorldTourPopup::show();
        engine::runFrame(1.0 / 60);
        const std::chrono::duration<double> taken = std::chrono::steady_clock::now() - start;
        state.SetIterationTime(taken.count());
        map->close(false);
        engine::runFrame(1.0 / 60);
    }
    state.counters["limit_ms"] = 50;
}
BENCHMARK(openMap)->UseManualTime()->Unit(benchmark::kMillisecond);

// Refreshes the map without a change, as after each response of the server. Limit: 1 ms.
void refreshWithoutChange(benchmark::State& state) {
    enterLobby();
    const auto map = WorldTourPopup::show();
    engine::runFrame(1.0 / 60);
    for (auto _ : state)
        map->refreshPathAndNodes();
    state.counters["limit_ms"] = 1;
    map->close(false);
    engine::runFrame(1.0 / 60);
}
BENCHMARK(refreshWithoutChange)->Unit(benchmark::kMillisecond);

// Looks for packages to delete, as at each visit to the lobby, and finds none. Limit: 0.5 ms.
void lookForUnusedPackages(benchmark::State& state) {
    enterLobby();
    for (auto _ : state)
        tour().deleteAllUnusedAssets();
    state.counters["limit_ms"] = 0.5;
}
BENCHMARK(lookForUnusedPackages)->Unit(benchmark::kMillisecond);

} // namespace

BENCHMARK_MAIN();
