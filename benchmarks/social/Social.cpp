#include "Classes/shell/GameApp.h"
#include "Classes/shell/SceneManager.h"
#include "Classes/social/ClientSocialDataManager.h"
#include "Classes/social/SocialPopupMain.h"
#include "app_core/account/UserConnectionStatus.h"
#include "app_core/http/GameHttpHelper.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/SceneEnum.h"
#include "cmake/Places.h"
#include "desktop/JavaSide.h"
#include "engine/files/Files.h"
#include "engine/http/HttpClient.h"

#include <benchmark/benchmark.h>
#include <fmt/format.h>

// Measures how long a player waits for the list of friends, and what news of the friends' tables costs while the player
// scrolls. Prints the figures with their limits.
namespace {

constexpr int friends = 50;

std::string answerTo(const std::string& address) {
    std::vector<std::string> users;
    std::vector<UserConnectionStatus> places;
    for (int i = 0; i < friends; ++i) {
        users.push_back(fmt::format(R"({{"userId":{},"name":"Friend {}","profilePicId2":{}}})", 100 + i, i, 1 + i));
        if (i % 3 == 0)
            places.emplace_back(100 + i, 1, 0, 50000, true, "127.0.0.1", 5013, "POKER", EGameVariation::NONE);
    }
    return address.find("getForUsers") != std::string::npos ? UserConnectionStatus::getJsonStringForVector(places)
           : address.find("/friends?") != std::string::npos ? "[" + Utils::join(users, ",") + "]"
                                                            : "[]";
}

void waitForAnswers() {
    do
        engine::runFrame(1.0 / 60);
    while (!GameHttpHelper::inst().isIdle());
}

// Opens the lobby of a player whose friends are already loaded.
void enterLobby() {
    static GameApp app;
    [[maybe_unused]] static const bool once = [] {
        std::string directory = (std::filesystem::temp_directory_path() / "marigold-social-XXXXXX").string();
        engine::files::setWritablePath(mkdtemp(directory.data()));
        engine::files::setPackagePath(inSource("/assets"));
        engine::files::addSearchPath(inBuild("/assets"));
        desktop::answerForJava();
        engine::http().setAnswer([](const engine::RefPtr<engine::HttpRequest>& request) {
            return engine::make<engine::HttpResponse>(request, 200, answerTo(request->url()));
        });
        GameUserPreferences::Inst().setInt64ForKey(GameUserPreferencesKeys::KEY_USER_ID_V2, 42);
        engine::launchApp(app);
        engine::runFrame(1.0 / 60);
        SceneManager::getInst()->changeScene(SceneEnum::MAIN_MENU);
        ClientSocialDataManager::getInstance().refreshFriendListIfNeeded();
        waitForAnswers();
        return true;
    }();
}

void close(const engine::RefPtr<SocialPopupMain>& popup) {
    popup->close(false);
    for (int i = 0; i < 3; ++i)
        engine::runFrame(1.0 / 60);
}

// Opens the popup and closes it again. Returns the seconds until the player saw it.
double openAndClose() {
    const auto start = std::chrono::steady_clock::now();
    const auto popup = SocialPopupMain::show({});
    engine::runFrame(1.0 / 60);
    const std::chrono::duration<double> taken = std::chrono::steady_clock::now() - start;
    close(popup);
    return taken.count();
}

void openFriends(benchmark::State& state) {
    enterLobby();
    // Open it once before measuring, since the first time loads the pictures.
    openAndClose();
    for (auto _ : state)
        state.SetIterationTime(openAndClose());
    state.counters["limit_ms"] = 50;
}
BENCHMARK(openFriends)->UseManualTime()->Unit(benchmark::kMillisecond);

// Reports the tables of all friends while their list is open. Nobody has changed their table, so only the marks on the
// friends' tiles are checked.
void hearOfPlaces(benchmark::State& state) {
    enterLobby();
    const auto popup = SocialPopupMain::show({});
    waitForAnswers();
    RestAPIDataState& places = ClientSocialDataManager::getInstance().connectionStatusState;
    for (auto _ : state)
        places.successFullyFetched();
    state.counters["limit_ms"] = 1;
    close(popup);
}
BENCHMARK(hearOfPlaces)->Unit(benchmark::kMillisecond);

} // namespace

BENCHMARK_MAIN();
